// What a camera can do: its features by category, each with its access, its value and, in brackets, what it can be set to now.
// Most are members of Camera: camera->ExposureTime. With "all" it lists those that few programs need, too.
//
//   ListFeatures [all]

#include "FindCameras.h"

#include <iomanip>
#include <sstream>
#include <utility>

using namespace Vexmora;
using namespace Vexmora::GenApi;

template <class Number>
void DescribeNumber(std::ostream& text, Number& number)
{
    if (number.GetAccessMode() == RW && number.GetMax() < 1e300) // more means no limit
        text << " (" << number.GetMin() << " to " << number.GetMax() << ')';
    text << ' ' << number.GetUnit();
}

void Describe(std::ostream& text, IValue* feature)
{
    text << (CCommandPtr(feature).IsValid() ? "command" : feature->ToString());
    if (const CIntegerPtr integer = feature)
        DescribeNumber(text, *integer);
    if (const CFloatPtr number = feature)
        DescribeNumber(text, *number);
    if (const CEnumerationPtr choice = feature; choice && choice->GetAccessMode() == RW) {
        node_vector entries;
        choice->GetEntries(entries);
        const char* before = " (";
        for (const CEnumEntryPtr entry : entries)
            if (entry->GetAccessMode() != NI && entry->GetAccessMode() != NA)
                text << std::exchange(before, ", ") << entry->GetSymbolic();
        text << ')';
    }
}

void Print(const CCategoryPtr& category, _EVisibility users)
{
    std::ostringstream text;
    text << std::left << std::setprecision(9);
    value_vector features;
    category->GetFeatures(features);
    for (IValue* feature : features) {
        const _EAccessMode access = feature->GetAccessMode();
        if (const CCategoryPtr inner = feature) {
            Print(inner, users);
        } else if (feature->GetVisibility() <= users && access != NI) {
            text << "\n  " << std::setw(38) << feature->GetName() << ' ' << EAccessModeClass::ToString(access) << ' ';
            try {
                Describe(text, feature);
            } catch (const Exception&) { // it can't be read now
            }
        }
    }
    if (text.tellp() > 0) // a category may have nothing for these users
        std::cout << '\n' << category->GetName() << text.str() << '\n';
}

int main(int count, char**)
{
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindCameras(system).GetByIndex(0);
            camera->Init();
            Print(camera->GetNodeMap().GetNode("Root"), count > 1 ? Guru : Beginner);
            camera->DeInit();
        }
        system->ReleaseInstance();
    } catch (const Exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

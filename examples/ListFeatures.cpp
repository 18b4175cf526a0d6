// What a camera can do: its features by category, each with its access, its value and, in brackets, what it can be set to now.
// Most are members of Camera: camera->ExposureTime. With "all" it lists those that few programs need, too.
//
//   ListFeatures [all]

#include "FindCameras.h"

#include <csignal>
#include <iomanip>
#include <iostream>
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

void DescribeValue(std::ostream& text, IValue* feature)
{
    text << feature->ToString();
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

/// Its line of the list.
std::string Describe(IValue* feature)
{
    std::ostringstream text;
    text << "  " << std::left << std::setw(38) << feature->GetName() << ' ' << std::setprecision(9);
    try {
        const _EAccessMode access = feature->GetAccessMode();
        if (access == NI)
            return "";
        text << EAccessModeClass::ToString(access) << ' ';
        if (CCommandPtr(feature).IsValid())
            text << "command";
        else if (access == RO || access == RW)
            DescribeValue(text, feature);
    } catch (const Exception& e) { // the camera may refuse one feature and give the others
        text << e.what();
    }
    return text.str() + '\n';
}

void Print(const CCategoryPtr& category, _EVisibility users)
{
    std::string lines;
    value_vector features;
    category->GetFeatures(features);
    for (IValue* feature : features) {
        if (const CCategoryPtr inner = feature)
            Print(inner, users);
        else if (feature->GetVisibility() <= users)
            lines += Describe(feature);
    }
    if (!lines.empty()) // a category may have nothing for these users
        std::cout << '\n' << category->GetName() << '\n' << lines;
}

int main(int count, char**)
{
    std::signal(SIGPIPE, SIG_IGN); // behind "| head" it still closes its camera
    try {
        SystemPtr system = System::GetInstance();
        {
            CameraPtr camera = FindFirstCamera(system);
            camera->Init();
            Print(camera->GetNodeMap().GetNode("Root"), count > 1 ? Guru : Beginner);
            camera->DeInit();
        }
        system->ReleaseInstance();
    } catch (const std::exception& e) {
        std::cerr << e.what() << '\n';
        return 1;
    }
}

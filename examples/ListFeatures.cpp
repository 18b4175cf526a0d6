// What a camera can do: its features by category, each with its access, its value and, in brackets, what it can be set to now.
// Most are members of Camera: camera->ExposureTime. With "all" it lists those that few programs need, too.
//
//   ListFeatures [all]

#include "FindCameras.h"

#include <vexmora/Vexmora.h>

#include <iomanip>
#include <iostream>
#include <sstream>
#include <string>
#include <utility>

using namespace Vexmora;
using namespace Vexmora::GenApi;

template <class Number>
std::string DescribeNumber(Number& number)
{
    std::ostringstream text;
    const gcstring unit = number.GetUnit();
    text << number.ToString() << (unit.empty() ? "" : " ") << unit << std::setprecision(9);
    if (number.GetAccessMode() == RW && number.GetMax() < 1e300) // more means no limit
        text << " (" << number.GetMin() << " to " << number.GetMax() << ')';
    return text.str();
}

std::string DescribeChoice(IEnumeration& choice)
{
    std::string names;
    node_vector entries;
    choice.GetEntries(entries);
    for (const CEnumEntryPtr entry : entries)
        if (entry->GetAccessMode() != NI && entry->GetAccessMode() != NA)
            names += (names.empty() ? "" : ", ") + std::string(entry->GetSymbolic().c_str());
    if (names.size() > 200)
        names = names.substr(0, 200) + "...";
    return choice.ToString().c_str() + (choice.GetAccessMode() == RW ? " (" + names + ')' : "");
}

std::string Describe(IValue* feature)
{
    try {
        if (feature->GetAccessMode() == NA)
            return "not available now";
        if (const CIntegerPtr integer = feature)
            return DescribeNumber(*integer);
        if (const CFloatPtr number = feature)
            return DescribeNumber(*number);
        if (const CEnumerationPtr choice = feature)
            return DescribeChoice(*choice);
        if (CCommandPtr(feature).IsValid())
            return "command";
        if (feature->GetPrincipalInterfaceType() == TypeRegister)
            return std::to_string(CRegisterPtr(feature)->GetLength()) + " bytes";
        return feature->ToString().c_str();
    } catch (const Exception& e) { // the camera may refuse one and give the others
        return e.what();
    }
}

void Print(const CCategoryPtr& category, _EVisibility users)
{
    const char* const access[] = {"", "-", "w", "r", "rw"}; // by _EAccessMode
    const std::string heading = '\n' + std::string(category->GetName().c_str()) + '\n';
    std::string due = heading; // printed with the next feature: a category may have none for these users, or hold others
    value_vector features;
    category->GetFeatures(features);
    for (IValue* feature : features) {
        const _EAccessMode mode = feature->GetAccessMode();
        if (const CCategoryPtr inner = feature) {
            Print(inner, users);
            due = heading;
        } else if (feature->GetVisibility() <= users && mode != NI) {
            std::cout << std::exchange(due, "") << "  " << std::left << std::setw(38) << feature->GetName() << std::setw(3)
                      << access[mode] << Describe(feature) << '\n';
        }
    }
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

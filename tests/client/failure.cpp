// An error as a client sees it.
#include <vexmora/Vexmora.h>

#include <iostream>

int main()
{
    using namespace Vexmora;
    if (const CameraPtr none; nullptr != none || none != nullptr) // in C++17 each order has an operator of its own
        return 1;
    try {
        CameraList().GetByIndex(7);
        std::cerr << "a camera that doesn't exist was handed out\n";
        return 1;
    } catch (const Exception& e) {
        std::cout << e.what() << '\n' << e.GetFullErrorMessage() << '\n' << GetErrorName(e.GetError()) << '\n';
        return e == VEXMORA_ERR_INVALID_PARAMETER ? 0 : 1;
    }
}

// Formulas of device descriptions, as integers and as floats: every text compiles or is refused, and every result is found.

#include <platform/features/Exceptions.h>
#include <platform/features/Formula.h>

#include <limits>

using namespace GenApi_3_0;

namespace {

// Compiles the input as a formula, once for int64_t and once for double, and evaluates it with
// four numbers each. Find resolves names while compiling; Values answers reads of variables while
// evaluating. Refused texts and divisions by zero end an attempt quietly, and other exceptions
// escape.
std::optional<Symbol> Find(std::string_view name)
{
    if (name == "X")
        return Symbol{Symbol::Kind::Variable, 0, {}};
    if (name == "Y")
        return Symbol{Symbol::Kind::Variable, 1, {}};
    if (name == "C")
        return Symbol{Symbol::Kind::Constant, 0, "0x10"};
    if (name == "S")
        return Symbol{Symbol::Kind::Expression, 0, "(X+Y)*C"};
    // R names itself twice, so expanding it without a limit would never end.
    if (name == "R")
        return Symbol{Symbol::Kind::Expression, 0, "R+R"};
    return std::nullopt;
}

template <class Number>
struct Values final : VariableReader<Number>
{
    explicit Values(Number number)
        : number(number)
    {}
    Number Read(int index) override { return index ? -number : number; }
    Number number;
};

template <class Number>
void Evaluate(std::string_view text, Formula::Numbers numbers)
{
    std::size_t allowance = 100'000;
    try {
        const Formula formula(text, Find, numbers, allowance);
        // Find gives out only the indices 0 and 1, so another one here stops the run.
        for (const int variable : formula.NeededVariables())
            if (variable != 0 && variable != 1)
                __builtin_trap();
        // Y is read as minus X: -7 gives 7. The smallest int64_t is absent because negating it
        // would overflow.
        for (const Number number : {Number(0), Number(1), Number(-7), std::numeric_limits<Number>::max()}) {
            Values<Number> values(number);
            formula.Evaluate<Number>(values);
        }
    } catch (const DivisionByZero&) {
    } catch (const GenICam_3_0::InvalidArgumentException&) {
    }
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, std::size_t size)
{
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    Evaluate<int64_t>(text, Formula::Numbers::Integer);
    Evaluate<double>(text, Formula::Numbers::Float);
    return 0;
}

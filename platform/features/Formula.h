#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace GenApi_3_0 {

/// What a name in a formula stands for.
struct Symbol
{
    enum class Kind { Variable, Constant, Expression };
    Kind kind;
    int index = 0;         ///< of a variable, asked for when the formula is evaluated
    std::string_view text; ///< of a constant or expression
};
/// Gives the meaning of a name, or nothing.
using SymbolTable = std::function<std::optional<Symbol>(std::string_view name)>;

/// Gives the values of a formula's variables. Each is asked for when it first matters; the first 64 are kept for
/// the rest of the evaluation.
template <class Number>
struct VariableReader
{
    virtual Number Read(int index) = 0;

protected:
    ~VariableReader() = default;
};

/// Raised by Formula::Evaluate.
struct DivisionByZero
{};

/// A formula, compiled once and evaluated often: in 64-bit integers that wrap around, or in double.
class Formula
{
public:
    enum class Numbers : uint8_t { Integer, Float };

    /// Raises InvalidArgumentException that tells the offset of what is wrong. The allowance is the number of characters that
    /// may still be read, expressions included: those of one description share it.
    Formula(std::string_view text, const SymbolTable& symbols, Numbers numbers, std::size_t& allowance);

    /// Number is the type that the formula was compiled for.
    template <class Number>
    Number Evaluate(VariableReader<Number>& variables) const;

    /// The variables that every evaluation asks for, whatever the conditions say.
    std::vector<int> NeededVariables() const;

private:
    friend class FormulaCompiler;

    enum class Operation : uint8_t;
    struct Instruction
    {
        Operation operation;
        int32_t target = 0; // of a jump, or index of a variable
        union {
            int64_t integer = 0;
            double real;
        };
    };

    std::vector<Instruction> m_program; // in postfix order; jumps lead forward only
};

} // namespace GenApi_3_0

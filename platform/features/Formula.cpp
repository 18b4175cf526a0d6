/*
 * Compiles the text of a formula into a flat list of instructions for a stack machine, then runs
 * that list on whole numbers or on doubles. The parser emits each operand before its operator, so
 * the program needs neither the text nor the symbols once it is built. Conditions, && and ||
 * become jumps that lead forward only, and both the evaluation and the search for needed variables
 * rely on this. Nesting, stack height and program size are checked while compiling, which lets the
 * evaluation run without such checks. Malformed text raises an exception from the constructor,
 * whereas a division by zero shows only during evaluation.
 */
#include <platform/features/Formula.h>

#include <platform/features/Exceptions.h>
#include <platform/features/Numbers.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>
#include <type_traits>
#include <utility>

namespace GenApi_3_0 {

using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::Throw;

// clang-format off
enum class Formula::Operation : uint8_t {
    // A constant carries its number in the instruction. The others use the target: a variable for
    // its index, a jump for the position in the program where it lands.
    Constant, Variable, Jump, JumpIfZero,
    Or, Xor, And, Equal, NotEqual, Less, Greater, LessEqual, GreaterEqual, ShiftLeft, ShiftRight,
    Add, Subtract, Multiply, Divide, Modulo, Power,
    // These replace the top of the stack, except RoundTo, which also takes the number of digits
    // from it.
    Negate, Invert, Truth, Sign, Absolute, Truncate, Floor, Ceiling, Round, RoundTo, Fraction,
    SquareRoot, Exponential, Logarithm, DecimalLogarithm, Sine, Cosine, Tangent, ArcSine, ArcCosine, ArcTangent
};
// clang-format on

namespace {

// Also ends the recursion of an expression symbol that names itself, if the text allowance doesn't
// end it first.
constexpr int maxNesting = 1000; // of brackets and conditions; real descriptions choose among some hundred cases
// Evaluate sizes its stack by this and relies on Emit having kept to it.
constexpr int maxStack = 200;
// Counts the instructions of inlined expressions too, at each of their uses.
constexpr std::size_t maxProgram = 20000;

} // namespace

/// Recursive descent, one level of recursion per level of nesting in the text.
class FormulaCompiler
{
public:
    FormulaCompiler(Formula& formula, const SymbolTable& symbols, Formula::Numbers numbers, std::size_t& allowance)
        : m_program(formula.m_program)
        , m_symbols(symbols)
        , m_allowance(allowance)
        , m_isFloat(numbers == Formula::Numbers::Float)
    {}

    // Runs for the formula itself and again, through Use, for every expression symbol in it. The
    // inner code goes into the same program and leaves one value like any operand, so an
    // expression counts as if it stood in brackets: with A as "1+2", "A*3" gives 9.
    void Compile(std::string_view text)
    {
        // The allowance is shared by all texts, and a symbol pays at every use. Of 100 characters,
        // a formula of 60 leaves room for one use of a symbol of 30, but not for two. Checking
        // first keeps the unsigned difference from wrapping.
        if (text.size() > m_allowance)
            Fail("too long");
        m_allowance -= text.size();
        const std::string_view outerText = std::exchange(m_text, text);
        const std::size_t outerPosition = std::exchange(m_position, 0);
        Condition();
        if (Peek())
            Fail("unexpected text");
        // The outer text goes on right behind the name of the symbol.
        m_text = outerText;
        m_position = outerPosition;
    }

private:
    using Operation = Formula::Operation;

    struct Binary
    {
        std::string_view sign;
        int strength;
        // Jump only marks && and || here; Operators hands them to Junction instead of emitting it.
        Operation operation;
    };
    struct Function
    {
        std::string_view name;
        Operation operation;
        bool isFloat; // not for integer formulas
    };
    // Tells && from ||, since both have the same operation in the table.
    static constexpr int andStrength = 2;
    // Longer signs stand before those that they begin with. || and && need jumps.
    static constexpr Binary binaries[] = {
        {"||", 1, Operation::Jump},
        {"&&", andStrength, Operation::Jump},
        {"|", 3, Operation::Or},
        {"^", 4, Operation::Xor},
        {"&", 5, Operation::And},
        {"<>", 6, Operation::NotEqual},
        {"=", 6, Operation::Equal},
        {"<<", 8, Operation::ShiftLeft},
        {">>", 8, Operation::ShiftRight},
        {"<=", 7, Operation::LessEqual},
        {">=", 7, Operation::GreaterEqual},
        {"<", 7, Operation::Less},
        {">", 7, Operation::Greater},
        {"+", 9, Operation::Add},
        {"-", 9, Operation::Subtract},
        {"**", 11, Operation::Power},
        {"*", 10, Operation::Multiply},
        {"/", 10, Operation::Divide},
        {"%", 10, Operation::Modulo},
    };
    static constexpr Function functions[] = {
        {"SGN", Operation::Sign, false},       {"NEG", Operation::Negate, false},         {"ABS", Operation::Absolute, false},
        {"TRUNC", Operation::Truncate, false}, {"FLOOR", Operation::Floor, false},        {"CEIL", Operation::Ceiling, false},
        {"ROUND", Operation::Round, false},    {"SQRT", Operation::SquareRoot, true},     {"EXP", Operation::Exponential, true},
        {"LN", Operation::Logarithm, true},    {"LG", Operation::DecimalLogarithm, true}, {"SIN", Operation::Sine, true},
        {"COS", Operation::Cosine, true},      {"TAN", Operation::Tangent, true},         {"ASIN", Operation::ArcSine, true},
        {"ACOS", Operation::ArcCosine, true},  {"ATAN", Operation::ArcTangent, true},     {"FRAC", Operation::Fraction, false},
    };

    // Counts one level for as long as it lives, so an early return gives it back too.
    class Level
    {
    public:
        explicit Level(FormulaCompiler& compiler)
            : m_compiler(compiler)
        {
            if (++compiler.m_nesting > maxNesting)
                compiler.Fail("too deeply nested");
        }
        ~Level() { --m_compiler.m_nesting; }

    private:
        FormulaCompiler& m_compiler;
    };

    [[noreturn]] void Fail(std::string_view what) const
    {
        // The offset counts within the text being compiled, which may be that of a symbol.
        Throw<InvalidArgumentException>("Formula is wrong at offset ", m_position, ": ", what);
    }

    char Peek()
    {
        // Without the cast, bytes above 127 would be negative where char is signed and pass for
        // blanks. A zero byte is skipped as a blank, so '\0' as the answer can only mean the end.
        while (m_position < m_text.size() && static_cast<unsigned char>(m_text[m_position]) <= ' ')
            ++m_position;
        return m_position < m_text.size() ? m_text[m_position] : '\0';
    }
    bool Accept(std::string_view sign)
    {
        Peek();
        if (!m_text.substr(m_position).starts_with(sign))
            return false;
        m_position += sign.size();
        return true;
    }
    void Expect(std::string_view sign)
    {
        if (!Accept(sign))
            Fail("missing sign " + std::string(sign));
    }

    /// Adds an instruction that changes the height of the stack by so much.
    std::size_t Emit(Operation operation, int growth, int target = 0)
    {
        // The height is known while compiling because all paths to an instruction leave equally
        // many values. "1+2*3" reaches 3 before the first operator takes two values and leaves
        // one.
        m_height += growth;
        if (m_height > maxStack)
            Fail("too deeply nested");
        if (m_program.size() >= maxProgram)
            Fail("too long");
        m_program.push_back({operation, target, {}});
        // Jumps are emitted before their target is known; the position lets LandHere fill it in.
        return m_program.size() - 1;
    }
    void EmitNumber(int64_t integer, double real)
    {
        const std::size_t at = Emit(Operation::Constant, +1);
        if (m_isFloat)
            m_program[at].real = real;
        else
            m_program[at].integer = integer;
    }
    void EmitNumber(int64_t integer) { EmitNumber(integer, double(integer)); }
    // The target is the instruction emitted next. If none follows, it equals the size of the
    // program, and the evaluation ends there.
    void LandHere(std::size_t jump) { m_program[jump].target = int32_t(m_program.size()); }

    // "x ? 5 : 7" becomes 0: x, 1: jump to 4 if zero, 2: 5, 3: jump to 5, 4: 7. The last part is a
    // condition again, so "a ? b : c ? d : e" groups to the right.
    void Condition()
    {
        const Level level(*this);
        Operators(1);
        if (!Accept("?"))
            return;
        const std::size_t toElse = Emit(Operation::JumpIfZero, -1);
        Condition();
        Expect(":");
        const std::size_t toEnd = Emit(Operation::Jump, -1); // only one of the two results is ever on the stack
        LandHere(toElse);
        Condition();
        LandHere(toEnd);
    }

    /// Operands joined by operators of at least this strength.
    void Operators(int weakest)
    {
        Operand();
        // The loop makes operators of equal strength group to the left: in "10-4-3" the right side
        // of the first minus accepts only stronger operators, so the second minus is left to this
        // loop and the result is 3.
        while (const Binary* binary = NextBinary(weakest)) {
            m_position += binary->sign.size();
            if (binary->operation == Operation::Jump) {
                Junction(binary->strength == andStrength, binary->strength + 1);
                continue;
            }
            const Level level(*this);
            // Powers accept their own strength on the right side and so group to the right:
            // "2**3**2" is 2**9, or 512.
            const bool isRightBound = binary->operation == Operation::Power;
            Operators(isRightBound ? binary->strength : binary->strength + 1);
            Emit(binary->operation, -1);
        }
    }
    // Looks ahead without consuming the sign. An operator that is too weak answers null, which
    // ends this level and leaves the sign to a caller further out.
    const Binary* NextBinary(int weakest)
    {
        const char next = Peek();
        const std::string_view rest = m_text.substr(m_position);
        for (const Binary& binary : binaries)
            if (next == binary.sign.front() && rest.starts_with(binary.sign))
                return binary.strength >= weakest ? &binary : nullptr;
        return nullptr;
    }

    /// && and ||: the right side is evaluated only when the left one doesn't decide.
    void Junction(bool isAnd, int weakest)
    {
        const Level level(*this);
        const auto rightSide = [&] {
            Operators(weakest);
            // Reduces the right side to 0 or 1, so that "2 && 7" gives 1 and not 7.
            Emit(Operation::Truth, 0);
        };
        // "a && b" becomes 0: a, 1: jump to 5 if zero, 2: b, 3: truth, 4: jump to 6, 5: 0.
        const std::size_t toElse = Emit(Operation::JumpIfZero, -1); // a && b is a ? b : 0, and a || b is a ? 1 : b
        isAnd ? rightSide() : EmitNumber(1);
        const std::size_t toEnd = Emit(Operation::Jump, -1);
        LandHere(toElse);
        isAnd ? EmitNumber(0) : rightSide();
        LandHere(toEnd);
    }

    void Operand()
    {
        const char next = Peek();
        if (next == '(') {
            ++m_position;
            // Brackets need no level of their own, as Condition takes one.
            Condition();
            Expect(")");
        } else if (next == '-' || next == '+' || next == '~') {
            ++m_position;
            const Level level(*this);
            // A sign applies to the next operand alone and so binds more strongly than any
            // operator: "-2**2" is (-2)**2, or 4.
            Operand();
            if (next != '+')
                Emit(next == '-' ? Operation::Negate : Operation::Invert, 0);
        } else if ((next >= '0' && next <= '9') || next == '.') {
            // Must be tried before names, whose characters include digits and the dot.
            Number();
        } else if (IsNameCharacter(next)) {
            Name();
        } else {
            Fail("missing value");
        }
    }

    static bool IsDigit(char c) { return c >= '0' && c <= '9'; }
    static bool IsNameCharacter(char c)
    {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || IsDigit(c) || c == '_' || c == '.';
    }

    /// Functions and constants are known in capitals and in lower case.
    static bool IsBuiltIn(std::string_view name, std::string_view capitals)
    {
        // Each letter is compared on its own, so mixed spellings such as "Sin" match as well.
        return std::ranges::equal(name, capitals,
                                  [](char given, char capital) { return given == capital || given == capital - 'A' + 'a'; });
    }

    void Number()
    {
        std::size_t end = m_position;
        const bool isHex = m_text.substr(end).starts_with("0x") || m_text.substr(end).starts_with("0X");
        // The sign in "1e-3" belongs to the number, but in "0x1e+3" the e is a digit and the plus
        // an operator. The first character is a digit or a dot, so end - 1 never lies before the
        // number.
        while (end < m_text.size() && (IsNameCharacter(m_text[end]) || (!isHex && (m_text[end] == '+' || m_text[end] == '-') &&
                                                                        (m_text[end - 1] == 'e' || m_text[end - 1] == 'E'))))
            ++end;
        NumberText(m_text.substr(m_position, end - m_position));
        m_position = end;
    }
    void NumberText(std::string_view text)
    {
        const auto real = ParseFloat(text);
        // Integer formulas refuse fractions such as "2.5" but take "2.0".
        if (!real || (!m_isFloat && *real != std::trunc(*real)))
            Fail("not a number");
        // Integers are parsed as such first, since a double can't hold every one beyond 2^53.
        EmitNumber(ParseInteger(text).value_or(ToInteger(*real)), *real); // integers may be written as "1e6"
    }

    void Name()
    {
        std::size_t end = m_position;
        while (end < m_text.size() && IsNameCharacter(m_text[end]))
            ++end;
        const std::string_view name = m_text.substr(m_position, end - m_position);
        // Moves behind the name, so that Peek finds the bracket of a call even after blanks.
        const std::size_t begin = std::exchange(m_position, end);
        if (Peek() == '(')
            return Call(name);
        // Symbols come before PI and E, so a description may use these names for its own.
        if (const std::optional<Symbol> symbol = m_symbols(name))
            return Use(*symbol);
        if (m_isFloat && IsBuiltIn(name, "PI"))
            return EmitNumber(0, std::numbers::pi);
        if (m_isFloat && IsBuiltIn(name, "E"))
            return EmitNumber(0, std::numbers::e);
        // Goes back to let the message point at the name and not behind it.
        m_position = begin;
        Fail("unknown name " + std::string(name.substr(0, 100)));
    }

    void Use(const Symbol& symbol)
    {
        switch (symbol.kind) {
        case Symbol::Kind::Variable:
            Emit(Operation::Variable, +1, symbol.index);
            break;
        case Symbol::Kind::Constant:
            // The text of a constant is read on its own, without touching the position in the
            // formula.
            NumberText(symbol.text);
            break;
        case Symbol::Kind::Expression:
            Compile(symbol.text);
            break; // nesting and length stay bounded
        }
    }

    void Call(std::string_view name)
    {
        for (const Function& function : functions) {
            // Skipped float functions end as unknown ones in an integer formula, so its program
            // never contains them.
            if (!IsBuiltIn(name, function.name) || (function.isFloat && !m_isFloat))
                continue;
            Expect("(");
            Condition();
            // Only ROUND takes a second argument, the number of digits.
            if (function.operation == Operation::Round && Accept(",")) {
                Condition();
                Emit(Operation::RoundTo, -1);
            } else {
                Emit(function.operation, 0);
            }
            return Expect(")");
        }
        Fail("unknown function " + std::string(name.substr(0, 100)));
    }

    std::vector<Formula::Instruction>& m_program;
    const SymbolTable& m_symbols;
    // Belongs to the caller and is reduced in place, which lets several formulas share one
    // allowance.
    std::size_t& m_allowance;
    const bool m_isFloat;
    std::string_view m_text;
    std::size_t m_position = 0;
    // Goes on counting through inner calls of Compile, unlike the text and the position.
    int m_nesting = 0;
    int m_height = 0;
};

Formula::Formula(std::string_view text, const SymbolTable& symbols, Numbers numbers, std::size_t& allowance)
{
    FormulaCompiler(*this, symbols, numbers, allowance).Compile(text);
    m_program.shrink_to_fit();
}

// Finds the variables that every evaluation reads unless it fails. For "x ? y : z" the first jump
// lands on z and hides y, and the second lands behind z and hides that, so only x remains. A
// variable that is used twice is listed twice.
std::vector<int> Formula::NeededVariables() const
{
    std::vector<int> needed;
    std::size_t certain = 0; // everything before this instruction may have been jumped over
    for (std::size_t i = 0; i < m_program.size(); ++i) {
        const Instruction& at = m_program[i];
        if (at.operation == Operation::Jump || at.operation == Operation::JumpIfZero)
            certain = std::max(certain, std::size_t(at.target));
        else if (at.operation == Operation::Variable && i >= certain)
            needed.push_back(at.target);
    }
    return needed;
}

namespace {

/// Arithmetic without undefined behaviour, whatever numbers the device answers: results wrap around.
struct IntegerMath
{
    // Signed overflow is undefined while unsigned arithmetic wraps, so the sums are done on
    // unsigned numbers and converted back.
    static int64_t Wrap(uint64_t bits) { return int64_t(bits); }
    static uint64_t Bits(int64_t value) { return uint64_t(value); }

    static int64_t Add(int64_t a, int64_t b) { return Wrap(Bits(a) + Bits(b)); }
    static int64_t Subtract(int64_t a, int64_t b) { return Wrap(Bits(a) - Bits(b)); }
    static int64_t Multiply(int64_t a, int64_t b) { return Wrap(Bits(a) * Bits(b)); }
    static int64_t Negate(int64_t a) { return Wrap(0 - Bits(a)); }
    static int64_t Divide(int64_t a, int64_t b)
    {
        if (b == 0)
            throw DivisionByZero();
        return b == -1 ? Negate(a) : a / b; // the smallest number has no counterpart above zero
    }
    static int64_t Modulo(int64_t a, int64_t b)
    {
        if (b == 0)
            throw DivisionByZero();
        // The remainder is 0 anyway, but computing it for the smallest number would overflow like
        // the division.
        return b == -1 ? 0 : a % b;
    }
    static int64_t Power(int64_t base, int64_t exponent)
    {
        // With a negative exponent, 1 and -1 depend only on whether it is odd: (-1)**-3 is -1.
        // Other bases give a fraction that is cut to 0, and base 0 is a division by zero, which
        // Divide raises.
        if (exponent < 0)
            return base == 1 || base == -1 ? Power(base, exponent & 1) : Divide(0, base);
        int64_t result = 1;
        // Squares the base for each bit of the exponent: 3**5 has the bits 101, so the result
        // takes 3 and then 81, which makes 243.
        for (; exponent; exponent >>= 1, base = Multiply(base, base))
            if (exponent & 1)
                result = Multiply(result, base);
        return result;
    }
    // C++ leaves shifts by a negative count or by more than 63 undefined. Here all bits are gone
    // then, while a shift to the right leaves only copies of the sign: 0 or -1.
    static int64_t ShiftLeft(int64_t a, int64_t count) { return count < 0 || count > 63 ? 0 : Wrap(Bits(a) << count); }
    static int64_t ShiftRight(int64_t a, int64_t count) { return a >> (count < 0 || count > 63 ? 63 : count); }
};

// Has the same names as IntegerMath, so that Evaluate can choose between the two by type.
struct FloatMath
{
    static double Add(double a, double b) { return a + b; }
    static double Subtract(double a, double b) { return a - b; }
    static double Multiply(double a, double b) { return a * b; }
    static double Negate(double a) { return -a; }
    static double Divide(double a, double b) { return a / Divisor(b); }
    static double Modulo(double a, double b) { return std::fmod(a, Divisor(b)); }
    // Zero to a negative power counts as a division by zero instead of giving infinity.
    static double Power(double base, double exponent) { return std::pow(exponent < 0 ? Divisor(base) : base, exponent); }

    static double Divisor(double number)
    {
        if (number == 0)
            throw DivisionByZero();
        return number;
    }
};

int64_t Bits(int64_t value) { return value; }
// Lets bit operators work on float formulas, without the fraction: 6.9 & 3 is 6 & 3, or 2.
int64_t Bits(double value) { return ToInteger(std::trunc(value)); }

double RoundTo(double value, double digits)
{
    // Negative digits round before the point: 1234 with -2 is scaled to 12.34, rounded to 12 and
    // scaled back to 1200.
    const double scale = std::pow(10.0, std::nearbyint(digits));
    const double scaled = value * scale;
    // Where the scale overflows or shrinks to zero, the value stays as it is.
    return std::isfinite(scaled) && scale > 0 ? std::round(scaled) / scale : value;
}

/// The functions of float formulas. Integer formulas know only those that round, which leave an integer as it is.
template <class Operation>
double FloatFunction(Operation operation, double x)
{
    // clang-format off
    switch (operation) {
    case Operation::Truncate: return std::trunc(x);
    case Operation::Floor: return std::floor(x);
    case Operation::Ceiling: return std::ceil(x);
    case Operation::Round: return std::round(x);
    case Operation::SquareRoot: return std::sqrt(x);
    case Operation::Exponential: return std::exp(x);
    case Operation::Logarithm: return std::log(x);
    case Operation::DecimalLogarithm: return std::log10(x);
    case Operation::Sine: return std::sin(x);
    case Operation::Cosine: return std::cos(x);
    case Operation::Tangent: return std::tan(x);
    case Operation::ArcSine: return std::asin(x);
    case Operation::ArcCosine: return std::acos(x);
    case Operation::ArcTangent: return std::atan(x);
    default: return x;
    }
    // clang-format on
}

/// Reads each variable once per evaluation. Only the first 64 are kept, which is enough for any real formula.
template <class Number>
class VariableCache
{
public:
    explicit VariableCache(VariableReader<Number>& reader)
        : m_reader(reader)
    {}
    Number Read(int index)
    {
        // A shift by 64 or more would be undefined, so these variables are read anew at each use.
        if (index >= 64)
            return m_reader.Read(index);
        const uint64_t mark = uint64_t{1} << index;
        if (!(m_known & mark)) {
            m_values[index] = m_reader.Read(index);
            m_known |= mark;
        }
        return m_values[index];
    }

private:
    VariableReader<Number>& m_reader;
    uint64_t m_known = 0;
    Number m_values[64]; // set where m_known says so
};

} // namespace

// The type must match the numbers that the formula was compiled for, because its constants were
// stored for that kind only.
template <class Number>
Number Formula::Evaluate(VariableReader<Number>& variables) const
{
    constexpr bool isFloat = std::is_same_v<Number, double>;
    using Math = std::conditional_t<isFloat, FloatMath, IntegerMath>;
    // Lives for one evaluation: "x-x" sees the same x twice, while the next evaluation reads it
    // again.
    VariableCache<Number> cache(variables);
    Number stack[1 + maxStack]; // the first place stays free
    // Points at the value pushed last, or at the free place while there is none.
    Number* top = stack;
    for (std::size_t i = 0; i < m_program.size(); ++i) {
        const Instruction& at = m_program[i];
        const auto binary = [&top](auto&& operation) {
            // After the step down, top[0] is the left operand and top[1] the right one; the result
            // replaces the left. Comparisons become 0 or 1.
            --top;
            *top = static_cast<Number>(operation(top[0], top[1]));
        };
        // clang-format off
        switch (at.operation) {
        case Operation::Constant:
            if constexpr (isFloat)
                *++top = at.real;
            else
                *++top = at.integer;
            break;
        case Operation::Variable: *++top = cache.Read(at.target); break;
        // One less than the target, since the loop still adds one. A target is never 0, because
        // the jump itself stands before it.
        case Operation::Jump: i = std::size_t(at.target) - 1; break;
        case Operation::JumpIfZero:
            // The value is taken off the stack whether or not the jump happens, as Emit has
            // counted.
            if (*top-- == 0)
                i = std::size_t(at.target) - 1;
            break;
        case Operation::Or: binary([](Number a, Number b) { return Bits(a) | Bits(b); }); break;
        case Operation::Xor: binary([](Number a, Number b) { return Bits(a) ^ Bits(b); }); break;
        case Operation::And: binary([](Number a, Number b) { return Bits(a) & Bits(b); }); break;
        case Operation::Equal: binary([](Number a, Number b) { return a == b; }); break;
        case Operation::NotEqual: binary([](Number a, Number b) { return a != b; }); break;
        case Operation::Less: binary([](Number a, Number b) { return a < b; }); break;
        case Operation::Greater: binary([](Number a, Number b) { return a > b; }); break;
        case Operation::LessEqual: binary([](Number a, Number b) { return a <= b; }); break;
        case Operation::GreaterEqual: binary([](Number a, Number b) { return a >= b; }); break;
        case Operation::ShiftLeft: binary([](Number a, Number b) { return IntegerMath::ShiftLeft(Bits(a), Bits(b)); }); break;
        case Operation::ShiftRight: binary([](Number a, Number b) { return IntegerMath::ShiftRight(Bits(a), Bits(b)); }); break;
        case Operation::Add: binary(Math::Add); break;
        case Operation::Subtract: binary(Math::Subtract); break;
        case Operation::Multiply: binary(Math::Multiply); break;
        case Operation::Divide: binary(Math::Divide); break;
        case Operation::Modulo: binary(Math::Modulo); break;
        case Operation::Power: binary(Math::Power); break;
        case Operation::Negate: *top = Math::Negate(*top); break;
        case Operation::Invert: *top = static_cast<Number>(~Bits(*top)); break;
        case Operation::Truth: *top = *top != 0; break;
        case Operation::Sign: *top = (*top > 0) - (*top < 0); break;
        // The smallest integer has no positive counterpart and stays negative.
        case Operation::Absolute: *top = *top < 0 ? Math::Negate(*top) : *top; break;
        // The fraction keeps the sign: -2.75 gives -0.75.
        case Operation::Fraction: *top = isFloat ? Number(double(*top) - std::trunc(double(*top))) : 0; break;
        case Operation::RoundTo:
            if constexpr (isFloat)
                binary(RoundTo);
            else
                --top;
            break;
        default:
            // In an integer formula only rounding functions arrive here, and they have nothing to
            // change.
            if constexpr (isFloat)
                *top = FloatFunction(at.operation, *top);
            break;
        }
        // clang-format on
    }
    // Every complete formula leaves exactly one value.
    return *top;
}

// The template is defined in this source file, so the two number types that others can use are
// instantiated here.
template int64_t Formula::Evaluate(VariableReader<int64_t>&) const;
template double Formula::Evaluate(VariableReader<double>&) const;

} // namespace GenApi_3_0

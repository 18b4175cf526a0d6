/*
 * Turns the description of a register into an address and cached bytes, and those bytes into
 * integers, floats and texts. Loading gathers the parts of the address, then Finish() picks the
 * cache cell, which registers at the same place share; both come before any read or write, which
 * use the port and the cell found there. A read works out length and address anew, then takes the
 * cell's bytes or asks the port. A write goes to the port and leaves its bytes in that cell or,
 * for a write-only register, in a second one.
 */
#include <platform/features/Registers.h>

#include <platform/features/ByteOrder.h>
#include <platform/features/Numbers.h>

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <cstring>
#include <limits>

namespace GenApi_3_0 {

using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::OutOfRangeException;
using GenICam_3_0::RuntimeException;

namespace {

// That is 16777216 bytes. Length() refuses more, before Read() sets memory aside for them.
constexpr int64_t maxLength = 16 << 20; // lengths may come from the device

// Appends the raw memory of the value, so it suits only types without padding, such as pointers
// and integers. The result is a key to compare, not a text to show.
template <class Value>
void AppendBytes(std::string& text, const Value& value)
{
    text.append(reinterpret_cast<const char*>(&value), sizeof value);
}

// Puts the most significant byte first into the number: the bytes 12 34 (hexadecimal) give 0x1234
// as big-endian and 0x3412 as little-endian. More than eight bytes would push the first ones out,
// so the integer and float registers check the length themselves.
uint64_t JoinBytes(std::string_view bytes, bool isBigEndian)
{
    if (bytes.size() == sizeof(uint32_t)) { // nearly all registers
        const auto* const first = reinterpret_cast<const uint8_t*>(bytes.data());
        return isBigEndian ? LoadBig<uint32_t>(first) : LoadLittle<uint32_t>(first);
    }
    uint64_t value = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i)
        value = value << 8 | uint8_t(bytes[isBigEndian ? i : bytes.size() - 1 - i]);
    return value;
}

// The reverse of JoinBytes(): it takes the lowest byte off first and fills from the end where that
// one belongs. 0x1234 in two big-endian bytes sets the last one to 0x34, then the first one to
// 0x12. Bits beyond the length are dropped.
std::string SplitBytes(uint64_t value, std::size_t length, bool isBigEndian)
{
    std::string bytes(length, '\0');
    for (std::size_t i = 0; i < length; ++i, value >>= 8)
        bytes[isBigEndian ? length - 1 - i : i] = char(value);
    return bytes;
}

// An index or address node can move the register, so a cell's bytes count only while both the
// address and the length are those they were kept for.
bool Holds(const Cell& cell, int64_t address, int64_t length)
{
    return cell.address == address && std::ssize(cell.bytes) == length;
}

// 3 gives 7. A shift by all 64 bits is undefined in C++, hence the case of its own.
constexpr uint64_t LowBits(int count) { return count >= 64 ? ~uint64_t{0} : (uint64_t{1} << count) - 1; }

} // namespace

// Where a register is.

bool Register::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    const char* const text = element.child_value();
    // Several of these elements add up: 0x100 and 0x20 give 0x120. The sum is unsigned because
    // signed overflow would be undefined.
    if (name == "Address")
        m_address = int64_t(uint64_t(m_address) + uint64_t(Loader::NumberOf<int64_t>(m_owner, element)));
    else if (name == "Length" || name == "pLength")
        m_length.Load(element, loader, m_owner);
    else if (name == "AccessMode") { // that of a structure comes first, then that of its entry
        m_accessMode = EnumeratorOf(text, {"NI", "NA", "WO", "RO", "RW"}, RO);
        // Once set this stays: an entry that is WO in a structure that is RW is still not treated
        // as write-only, so a masked write can read the other bits from the device.
        m_isReadWrite |= m_accessMode == RW;
    } else if (name == "pPort") {
        Node* const port = loader.Need(m_owner, text, LinkKind::Read);
        // A link to a node of another kind leaves the port null, and Finish() then spoils the
        // register.
        if (port && port->GetPrincipalInterfaceType() == _EInterfaceType::IPort)
            m_port = static_cast<PortNode*>(port);
    } else if (name == "Endianess")
        m_isBigEndian = std::strcmp(text, "BigEndian") == 0;
    else if (name == "Cachable")
        m_caching = EnumeratorOf(text, {"NoCache", "WriteThrough", "WriteAround"}, m_caching);
    else if (name == "pAddress")
        m_addressNodes.push_back(loader.Need(m_owner, text, LinkKind::Read));
    else if (name == "pIndex")
        LoadIndex(element, loader);
    else if (name == "IntSwissKnife")
        LoadExpression(element, loader);
    else
        return false;
    return true;
}

void Register::LoadIndex(const pugi::xml_node& element, Loader& loader)
{
    IndexedOffset offset{loader.Need(m_owner, element.child_value(), LinkKind::Read), std::nullopt, nullptr};
    offset.offset = ParseInteger(element.attribute("Offset").value());
    if (const char* const node = element.attribute("pOffset").value(); *node)
        offset.offsetNode = loader.Need(m_owner, node, LinkKind::Read);
    m_indexes.push_back(offset);
}

void Register::LoadExpression(const pugi::xml_node& element, Loader& loader)
{
    Expression& expression = m_expressions.emplace_back();
    expression.element = element;
    // All variables are loaded before the formula is compiled, wherever the formula stands among
    // them.
    for (const pugi::xml_node& child : element.children())
        expression.variables.Load(child.name(), child, loader, m_owner);
    expression.formula =
        expression.variables.Compile(element.child("Formula").child_value(), Formula::Numbers::Integer, loader, m_owner);
}

Cell* Register::Finish(Loader& loader)
{
    if (!m_port || !m_length.IsGiven()) {
        Loader::Spoil(m_owner, m_port ? "it has no length" : "it has no port");
        return nullptr;
    }
    const std::string place = Place();
    m_cell = &loader.CellAt(place);
    // Registers that share the cell add to its flags: when one of them is cached, bytes read
    // through an uncached one become valid for it too.
    m_cell->isCached |= IsCached() && m_accessMode != WO;
    m_cell->isReadWrite |= m_isReadWrite;
    // The suffix keeps what was written apart from what a read of the same address returns, while
    // write-only registers at the same place still share it.
    if (m_accessMode == WO)
        m_lastWritten = &loader.CellAt(place + "written");
    return m_cell;
}

/// A key that is the same for all registers with the same port, address and length.
std::string Register::Place() const
{
    std::string place;
    place.reserve(4 * sizeof(int64_t));
    AppendBytes(place, m_port);
    // The fixed parts are summed up by now, so 0x100 plus 0x20 finds the same cell as 0x120.
    AppendBytes(place, m_address);
    AppendBytes(place, m_length.Target());
    // A length that a node tells is represented by that node, since its number may change while
    // the key can't.
    AppendBytes(place, m_length.Target() ? 0 : m_length.Get());
    for (const Node* node : m_addressNodes)
        AppendBytes(place, node);
    for (const IndexedOffset& index : m_indexes) {
        AppendBytes(place, index.index);
        AppendBytes(place, index.offsetNode);
        AppendBytes(place, index.offset.value_or(-1));
    }
    for (const Expression& expression : m_expressions)
        AppendBytes(place, expression.element.internal_object()); // the entries of a structure share it
    return place;
}

int64_t Register::Length() const
{
    const int64_t length = m_length.Get();
    if (length < 0 || length > maxLength) // 0: data of changing length may be empty
        Throw<RuntimeException>("Register ", m_owner.Name(), " has the impossible length ", length);
    return length;
}

// Each index adds its value times its offset: from 0x1000, index 3 with offset 8 gives 0x1018;
// without any offset, a register of 4 bytes gives 0x100C. A node's offset goes before a fixed one.
// The unsigned sum also takes negative parts: -4 lowers the address by 4.
int64_t Register::Address() const
{
    auto address = uint64_t(m_address);
    for (Node* node : m_addressNodes)
        address += uint64_t(node->Integer());
    for (const IndexedOffset& index : m_indexes) {
        const int64_t offset = index.offsetNode ? index.offsetNode->Integer() : index.offset ? *index.offset : Length();
        address += uint64_t(index.index->Integer()) * uint64_t(offset);
    }
    for (const Expression& expression : m_expressions)
        address += uint64_t(expression.variables.Evaluate<int64_t>(expression.formula, false, m_owner));
    return int64_t(address);
}

_EAccessMode Register::Mode() const { return Intersect(m_port->Mode(), m_accessMode); }

// Its bytes.

void Register::Keep(Cell& cell, std::string bytes, int64_t address, bool isValid)
{
    m_owner.Map().MakeRoom(bytes.size());
    // The former bytes go away with the parameter, so a view that Read() returned earlier ends
    // here.
    cell.bytes.swap(bytes);
    cell.address = address;
    cell.isValid = isValid;
}

// An uncached register asks the port each time; a cached one does so when its bytes aren't known
// for the present place or the caller wants them fresh. The view points into the cell.
std::string_view Register::Read(bool fresh)
{
    const int64_t length = Length();
    const int64_t address = Address();
    const bool isKnown = m_cell->isValid && Holds(*m_cell, address, length);
    if (!IsCached())
        m_owner.Map().TouchUncached();
    else if (isKnown && !fresh)
        return m_cell->bytes;

    std::string bytes(std::size_t(length), '\0');
    m_port->ReadBytes(bytes.data(), address, length); // when the device has gone, what was read before stays known
    // Only a difference from bytes known for the same place is a change. The first read, or one
    // after the address has moved, isn't.
    if (isKnown && m_cell->bytes != bytes)
        m_owner.Map().TouchChanged();
    Keep(*m_cell, std::move(bytes), address, m_cell->isCached);
    return m_cell->bytes;
}

// Asked for 2 bytes of 4, a cached register reads or finds all 4 and copies the first 2, whereas
// an uncached one requests just 2 from the port.
void Register::Read(uint8_t* buffer, int64_t length, bool fresh)
{
    if (length < 0 || length > Length())
        Throw<OutOfRangeException>("Register ", m_owner.Name(), " has ", Length(), " bytes, not ", length);
    if (IsCached()) {
        std::copy_n(Read(fresh).data(), length, buffer);
        return;
    }
    m_owner.Map().TouchUncached();
    m_port->ReadBytes(buffer, Address(), length);
}

void Register::Write(std::string_view bytes)
{
    // Worked out before the cell is touched: if a node behind the address fails, the cached bytes
    // stay valid.
    const int64_t address = Address();
    m_cell->isValid = false; // when the port refuses, nobody knows what the register holds
    m_owner.MarkChanged();
    m_port->WriteBytes(bytes.data(), address, int64_t(bytes.size()));
    // Only write-through lets the written bytes answer later reads. Otherwise they are kept as not
    // valid: the next read asks the port, but BytesToChange() can still use them.
    const bool readsBack = m_caching == _ECachingMode::WriteThrough && m_accessMode != WO;
    Keep(IsWriteOnly() ? *m_lastWritten : *m_cell, std::string(bytes), address, readsBack);
}

std::string Register::BytesToChange()
{
    if (!IsWriteOnly() && m_port->IsReadable())
        return std::string(Read(true)); // the device may have changed the other bits
    // Whether the cell is valid doesn't matter here, as these are the best bytes known. When none
    // were kept for the present address and length, the other bits start as zeros.
    const Cell& written = IsWriteOnly() ? *m_lastWritten : *m_cell;
    const int64_t length = Length();
    return Holds(written, Address(), length) ? written.bytes : std::string(size_t(length), '\0');
}

// What all registers offer.

template <class Base>
void RegisterNode<Base>::Set(const uint8_t* buffer, int64_t length, bool)
{
    this->Map().Change([&] {
        this->RequireWritable();
        if (!buffer)
            Throw<InvalidArgumentException>("Register ", this->Name(), " got no bytes to write");
        // A write covers the whole register, unlike Get(), which may ask for fewer bytes.
        if (length != m_register.Length())
            Throw<OutOfRangeException>("Register ", this->Name(), " has ", m_register.Length(), " bytes, not ", length);
        m_register.Write({reinterpret_cast<const char*>(buffer), std::size_t(length)});
    });
}

template <class Base>
void RegisterNode<Base>::Get(uint8_t* buffer, int64_t length, bool, bool ignoreCache)
{
    this->Map().Read([&] {
        this->RequireReadable();
        if (!buffer)
            Throw<InvalidArgumentException>("Register ", this->Name(), " got no memory to read into");
        m_register.Read(buffer, length, ignoreCache);
    });
}

template <class Base>
int64_t RegisterNode<Base>::GetLength()
{
    // No RequireReadable() as in Get(): the length is worked out without reading the register's
    // own bytes, and so is the address below.
    return this->Map().Read([&] {
        this->RequireIntact();
        return m_register.Length();
    });
}

template <class Base>
int64_t RegisterNode<Base>::GetAddress()
{
    return this->Map().Read([&] {
        this->RequireIntact();
        return m_register.Address();
    });
}

template <class Base>
void RegisterNode<Base>::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    // The register comes first, so an element that it takes never reaches the base class.
    if (!m_register.Load(name, element, loader))
        Base::Load(name, element, loader);
}

template <class Base>
void RegisterNode<Base>::Finish(Loader& loader)
{
    // Null when the description lacks the port or the length.
    this->m_cell = m_register.Finish(loader);
    this->m_cachingMode = m_register.CachingMode();
}

// Integers.

void IntegerRegister::Load(std::string_view name, const pugi::xml_node& element, Loader& loader)
{
    if (name == "Sign")
        m_isSigned = std::strcmp(element.child_value(), "Signed") == 0;
    else if (name == "LSB")
        m_leastBit = Loader::NumberOf<int64_t>(*this, element);
    else if (name == "MSB")
        m_mostBit = Loader::NumberOf<int64_t>(*this, element);
    else if (name == "Bit")
        m_leastBit = m_mostBit = Loader::NumberOf<int64_t>(*this, element);
    else
        RegisterNode::Load(name, element, loader);
}

// Without any bits the whole register is the number: 4 bytes give first 0 and count 32. With only
// one of LSB and MSB the field is that single bit.
IntegerRegister::Bits IntegerRegister::Field(int64_t length) const
{
    if (length < 1 || length > 8)
        Throw<RuntimeException>("Register ", Name(), " has ", length, " bytes, which are no integer");
    const int64_t all = 8 * length;
    if (!m_leastBit && !m_mostBit)
        return {0, int(all)};
    int64_t low = m_leastBit.value_or(m_mostBit.value_or(0));
    int64_t high = m_mostBit.value_or(low);
    if (low < 0 || high < 0 || low >= all || high >= all)
        Throw<RuntimeException>("Register ", Name(), " has no bits ", low, " to ", high);
    // The described order decides, not the one in which the port delivers. In 4 bytes, LSB 31 and
    // MSB 24 become 0 and 7, so first is 0 and count is 8.
    if (m_register.IsBigEndian()) { // big-endian registers count their bits from the highest one
        low = all - 1 - low;
        high = all - 1 - high;
    }
    // The two ends may come in either order.
    return {int(std::min(low, high)), int(std::abs(high - low) + 1)};
}

int64_t IntegerRegister::ReadNumber(bool fresh)
{
    const std::string_view bytes = m_register.Read(fresh);
    const Bits bits = Field(int64_t(bytes.size()));
    // The shift binds tighter than the mask, so the field is moved down before the bits above it
    // are cut off.
    uint64_t value = JoinBytes(bytes, m_register.ArrivesBigEndian()) >> bits.first & LowBits(bits.count);
    // Extends the sign: in 4 bits, 14 has its top bit set, and filling all bits above with ones
    // makes it -2.
    if (m_isSigned && value >> (bits.count - 1))
        value |= ~LowBits(bits.count);
    return int64_t(value);
}

void IntegerRegister::WriteNumber(int64_t value)
{
    const int64_t length = m_register.Length();
    const Bits bits = Field(length);
    const uint64_t mask = LowBits(bits.count);
    const auto number = uint64_t(value);
    // A negative number fits when all bits from the field's sign bit upwards are ones. In 8 bits,
    // -128 passes and -129 doesn't.
    const bool fitsSigned = value < 0 && (number | mask >> 1) == ~uint64_t{0};
    if ((number & ~mask) && !fitsSigned)
        Throw<OutOfRangeException>("Value ", value, " of ", Name(), " doesn't fit into ", bits.count, " bits");

    const bool isBigEndian = m_register.ArrivesBigEndian();
    uint64_t whole = (number & mask) << bits.first;
    // Keeps the bits outside the field: writing 5 to bits 4 to 7 of 0x3C gives 0x50 | 0x0C, which
    // is 0x5C. A field that fills the register needs no earlier bytes and spares that read.
    if (bits.count < 8 * length)
        whole |= JoinBytes(m_register.BytesToChange(), isBigEndian) & ~(mask << bits.first);
    m_register.Write(SplitBytes(whole, std::size_t(length), isBigEndian));
}

// In 8 bits the range is -128 to 127 when signed and 0 to 255 otherwise. The highest unsigned
// number of 64 bits doesn't fit into int64_t, so that width is left to IntegerNode, apart from the
// unsigned minimum of 0.
int64_t IntegerRegister::KindAspect(Aspect aspect)
{
    const int count = Field(m_register.Length()).count;
    if (aspect == Aspect::Inc || count == 64)
        return IsMinimum(aspect) && !m_isSigned ? 0 : IntegerNode::KindAspect(aspect);
    const auto highest = int64_t(LowBits(m_isSigned ? count - 1 : count));
    return aspect == Aspect::Max ? highest : m_isSigned ? -highest - 1 : 0;
}

// Floats.

double FloatRegister::ReadNumber(bool fresh)
{
    const std::string_view bytes = m_register.Read(fresh);
    const uint64_t bits = JoinBytes(bytes, m_register.ArrivesBigEndian());
    // The length alone tells float from double, and a float widens without loss.
    if (bytes.size() == sizeof(float))
        return std::bit_cast<float>(uint32_t(bits));
    if (bytes.size() == sizeof(double))
        return std::bit_cast<double>(bits);
    Throw<RuntimeException>("Register ", Name(), " has ", bytes.size(), " bytes, which are no float");
}

void FloatRegister::WriteNumber(double value)
{
    const int64_t length = m_register.Length();
    if (length != sizeof(float) && length != sizeof(double))
        Throw<RuntimeException>("Register ", Name(), " has ", length, " bytes, which are no float");
    // 1e39 is refused, as a float can't hold it. Infinities and NaN pass, since a float has them
    // too.
    if (length == sizeof(float) && std::isfinite(value) && std::abs(value) > FLT_MAX)
        Throw<OutOfRangeException>("Value ", value, " of ", Name(), " doesn't fit into 4 bytes");
    const uint64_t bits = length == sizeof(float) ? std::bit_cast<uint32_t>(float(value)) : std::bit_cast<uint64_t>(value);
    m_register.Write(SplitBytes(bits, std::size_t(length), m_register.ArrivesBigEndian()));
}

double FloatRegister::KindAspect(Aspect aspect)
{
    const double number = FloatNode::KindAspect(aspect);
    // Narrows the limits to what WriteNumber() accepts for 4 bytes.
    return IsSingle() ? std::clamp<double>(number, -FLT_MAX, FLT_MAX) : number;
}

// Only the conversion to float rounds: 0.1 comes back as about 0.1000000015, while 8 bytes return
// the very double that was written.
double FloatRegister::OwnRoundingError() { return IsSingle() ? FLT_EPSILON : 0; }

bool FloatRegister::IsSingle() { return m_register.Length() == sizeof(float); }

// Texts and bytes.

std::string StringRegister::DoText(bool fresh)
{
    const std::string_view bytes = m_register.Read(fresh);
    // A text that fills the register has no zero at its end; find() then returns npos and all
    // bytes are taken.
    return std::string(bytes.substr(0, bytes.find('\0')));
}

void StringRegister::DoSetText(std::string_view text, bool)
{
    const auto length = std::size_t(m_register.Length());
    if (text.size() > length)
        Throw<OutOfRangeException>("Text of ", text.size(), " characters doesn't fit into the ", length, " of ", Name());
    std::string bytes(text);
    // The zeros end the text and wipe out what a longer one left: "abc" in 8 bytes is followed by
    // five of them.
    bytes.resize(length, '\0');
    m_register.Write(bytes);
}

std::string BytesRegister::DoText(bool fresh) { return FormatBytes(m_register.Read(fresh)); }

void BytesRegister::DoSetText(std::string_view text, bool)
{
    const auto bytes = ParseBytes(text);
    if (!bytes)
        Throw<InvalidArgumentException>("Register ", Name(), " takes bytes in hexadecimal form, not ", text);
    // Nothing is padded here, unlike a text: the bytes must fill the register exactly.
    if (int64_t(bytes->size()) != m_register.Length())
        Throw<OutOfRangeException>("Register ", Name(), " has ", m_register.Length(), " bytes, not ", bytes->size());
    m_register.Write(*bytes);
}

// The template's methods are defined in this source file, so a further base class needs its own
// line here, or linking fails.
template class RegisterNode<IntegerNode>;
template class RegisterNode<FloatNode>;
template class RegisterNode<StringNode>;
template class RegisterNode<ValueNode>;

} // namespace GenApi_3_0

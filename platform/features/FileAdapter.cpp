#include <platform/features/FileAdapter.h>

#include <platform/features/Commands.h>
#include <platform/features/Exceptions.h>
#include <platform/features/NodeMap.h>
#include <platform/features/Pointer.h>
#include <platform/features/Steps.h>

#include <algorithm>
#include <ios>
#include <limits>
#include <vector>

namespace GenApi_3_0 {

using GenICam_3_0::AccessException;
using GenICam_3_0::InvalidArgumentException;
using GenICam_3_0::RuntimeException;

/// The file access features of a node map.
class FileProtocolAdapter::Access
{
public:
    Access(const INodeMap& map, std::chrono::milliseconds patience)
        : m_file(map.GetNode("FileSelector"))
        , m_operation(map.GetNode("FileOperationSelector"))
        , m_execute(map.GetNode("FileOperationExecute"))
        , m_openMode(map.GetNode("FileOpenMode"))
        , m_buffer(map.GetNode("FileAccessBuffer"))
        , m_offset(map.GetNode("FileAccessOffset"))
        , m_length(map.GetNode("FileAccessLength"))
        , m_status(map.GetNode("FileOperationStatus"))
        , m_result(map.GetNode("FileOperationResult"))
        , m_size(map.GetNode("FileSize"))
        , m_patience(patience)
    {}

    bool IsComplete() const
    {
        return m_file && m_operation && m_execute && m_openMode && m_buffer && m_offset && m_length && m_status && m_result;
    }

    bool Select(const char* name)
    {
        IEnumEntry* entry = name ? m_file->GetEntryByName(name) : nullptr;
        if (!entry || entry->GetAccessMode() < RO)
            return false;
        *m_file = gcstring(name);
        return true;
    }

    bool Open(const char* mode)
    {
        *m_operation = gcstring("Open");
        *m_openMode = gcstring(mode);
        return Execute();
    }

    bool Run(const char* operation)
    {
        *m_operation = gcstring(operation);
        return Execute();
    }

    /// Reads one piece. It may begin before the offset and end behind the length, since both features may have increments.
    int64_t Read(char* buffer, int64_t offset, int64_t length)
    {
        *m_operation = gcstring("Read");
        length = std::min({length, FileEnd() - offset, maxCapacity});
        if (length <= 0)
            return 0;
        const int64_t skipped = std::min({Steps::Of(*m_offset).Excess(offset), offset, maxCapacity});
        std::vector<uint8_t> bytes(size_t(SelectPiece(offset - skipped, skipped + length)));
        const int64_t done = std::min(Transfer(std::ssize(bytes)) - skipped, length);
        if (done <= 0)
            return 0;
        m_buffer->Get(bytes.data(), std::min(std::ssize(bytes), m_buffer->GetLength()), false, true);
        std::copy_n(bytes.begin() + skipped, done, buffer);
        return done;
    }

    /// Whether the file that was opened last can be read and written. Some cameras tell it only while none is open.
    bool IsOpenForBoth() { return m_openMode->GetAccessMode() >= RO && m_openMode->ToString() == "ReadWrite"; }

    /// Writes one piece, filled up to the length that the camera takes.
    int64_t Write(const char* buffer, int64_t offset, int64_t length, bool canRead)
    {
        const int64_t piece = Prepare("Write", offset, length);
        length = std::min(length, piece);
        std::vector<char> bytes(buffer, buffer + length);
        bytes.resize(size_t(Capacity())); // a register is always written whole
        if (length < piece && offset + length < FileSize() && canRead) {
            Read(bytes.data() + length, offset + length, piece - length);
            Prepare("Write", offset, length);
        }
        m_buffer->Set(reinterpret_cast<const uint8_t*>(bytes.data()), std::ssize(bytes));
        return std::min(Transfer(piece), length);
    }

    /// Selects an operation and the piece of the file that it transfers. Answers the length of the piece.
    int64_t Prepare(const char* operation, int64_t offset, int64_t length)
    {
        *m_operation = gcstring(operation);
        return SelectPiece(offset, length);
    }

private:
    static constexpr int64_t maxCapacity = 1 << 24; // the camera tells its capacity, and memory is taken for it

    int64_t SelectPiece(int64_t offset, int64_t length)
    {
        m_offset->SetValue(offset);
        const int64_t piece = SetLength(length, maxCapacity); // the length of the buffer may follow this feature
        return piece == 0 || piece <= Capacity() ? piece : SetLength(length, Capacity());
    }

    /// Sets the shortest length that the camera allows for so many bytes, or else its longest one.
    int64_t SetLength(int64_t wanted, int64_t limit)
    {
        Steps steps = Steps::Of(*m_length);
        steps.min = std::max<int64_t>(steps.min, 1);
        steps.max = std::min(steps.max, limit);
        if (steps.max < 1) // the file is full, or at its end
            return 0;
        const std::optional<int64_t> covering = steps.AtOrAbove(wanted);
        // Where the maximum is what is left of the file, the last bytes may be fewer than one increment.
        const int64_t length = covering ? *covering : steps.AtOrBelow(wanted).value_or(std::min(wanted, steps.max));
        m_length->SetValue(length, false);
        return length;
    }

    /// 0 when it isn't known: files such as serial ports have no size.
    int64_t FileSize() { return m_size && m_size->GetAccessMode() >= RO ? m_size->GetValue(false, true) : 0; }

    /// Where reading must stop: some cameras report a failure behind it.
    int64_t FileEnd()
    {
        const int64_t size = FileSize();
        return size > 0 ? size : std::numeric_limits<int64_t>::max();
    }

    int64_t Capacity()
    {
        const int64_t length = m_buffer->GetLength();
        if (length <= 0 || length > maxCapacity)
            Throw<RuntimeException>("The camera's file buffer has an impossible length of ", length, " bytes");
        return length;
    }

    bool Execute()
    {
        ExecuteAndWait(*m_execute, m_patience);
        return m_status->ToString(false, true) == "Success";
    }

    int64_t Transfer(int64_t piece)
    {
        if (piece == 0)
            return 0;
        if (!Execute())
            Throw<RuntimeException>("The camera couldn't ", m_operation->ToString(), " its file ", m_file->ToString(), ": ",
                                    m_status->ToString());
        const int64_t done = m_result->GetValue(false, true);
        if (done < 0 || done > piece)
            Throw<RuntimeException>("The camera claims to have transferred ", done, " of ", piece, " bytes");
        return done;
    }

    CPointer<IEnumeration> m_file;
    CPointer<IEnumeration> m_operation;
    CPointer<ICommand> m_execute;
    CPointer<IEnumeration> m_openMode;
    CPointer<IRegister> m_buffer;
    CPointer<IInteger> m_offset;
    CPointer<IInteger> m_length;
    CPointer<IEnumeration> m_status;
    CPointer<IInteger> m_result;
    CPointer<IInteger> m_size; // not every camera has it
    const std::chrono::milliseconds m_patience;
};

bool FileProtocolAdapter::attach(INodeMap* nodeMap)
{
    auto* map = dynamic_cast<NodeMap*>(nodeMap);
    m_isAttached = map && Access(*map, m_patience).IsComplete();
    m_nodeMap = m_isAttached ? map->weak_from_this() : std::weak_ptr<NodeMap>();
    return m_isAttached;
}

template <class Result, class Work>
Result FileProtocolAdapter::WithFile(const char* name, Result none, Work&& work)
{
    if (!m_isAttached)
        return none;
    const auto map = m_nodeMap.lock();
    if (!map)
        Throw<AccessException>("The node map of the file adapter has gone");
    return map->Read([&] { // nobody else selects another file meanwhile
        Access access(*map, m_patience);
        return access.Select(name) ? work(access) : none;
    });
}

bool FileProtocolAdapter::openFile(const char* name, int mode)
{
    const bool in = mode & std::ios_base::in, out = mode & std::ios_base::out;
    if (!in && !out)
        return false;
    const bool isOpen = WithFile(name, false, [&](Access& access) {
        return access.Open(in && out ? "ReadWrite" : in ? "Read" : "Write");
    });
    if (isOpen)
        m_isOpenForBoth[name] = in && out;
    return isOpen;
}

bool FileProtocolAdapter::closeFile(const char* name)
{
    return WithFile(name, false, [](Access& access) { return access.Run("Close"); });
}

bool FileProtocolAdapter::deleteFile(const char* name)
{
    return WithFile(name, false, [](Access& access) { return access.Run("Delete"); });
}

template <class Work>
int64_t FileProtocolAdapter::Transfer(const char* name, const void* buffer, int64_t offset, int64_t length, Work&& work)
{
    if (offset < 0 || length < 0 || length > std::numeric_limits<int64_t>::max() - offset || (!buffer && length > 0))
        Throw<InvalidArgumentException>("No file has ", length, " bytes at ", offset);
    int64_t done = 0;
    while (done < length) {
        // The features are free for others between two pieces.
        const int64_t piece = WithFile(name, int64_t(0), [&](Access& access) { return work(access, done); });
        if (piece <= 0)
            break;
        done += piece;
    }
    return done;
}

int64_t FileProtocolAdapter::read(char* buffer, int64_t offset, int64_t length, const char* name)
{
    return Transfer(name, buffer, offset, length,
                    [&](Access& access, int64_t done) { return access.Read(buffer + done, offset + done, length - done); });
}

int64_t FileProtocolAdapter::write(const char* buffer, int64_t offset, int64_t length, const char* name)
{
    return Transfer(name, buffer, offset, length, [&](Access& access, int64_t done) {
        const auto opened = m_isOpenForBoth.find(name);
        const bool canRead = opened == m_isOpenForBoth.end() ? access.IsOpenForBoth() : opened->second;
        return access.Write(buffer + done, offset + done, length - done, canRead);
    });
}

int64_t FileProtocolAdapter::getBufSize(const char* name, int mode)
{
    const char* operation = mode & std::ios_base::out ? "Write" : "Read";
    return WithFile(name, int64_t(0),
                    [&](Access& access) { return access.Prepare(operation, 0, std::numeric_limits<int64_t>::max()); });
}

} // namespace GenApi_3_0

/*
 * Runs text commands that steer the producer. RunCommand takes the producer's lock, looks the
 * first word up in a table and hands a Task to the handler, which takes the remaining words from
 * it strictly in order. A handler can report a count through the task's answer, which otherwise
 * stays 0, and gives up by calling Refuse. Some handlers act on the producer and its ports, others
 * on the shared Faults and Habits, whose state outlives the command.
 */
#include <simulator/steering/Commands.h>

#include <simulator/base/Habits.h>
#include <simulator/base/Numbers.h>
#include <simulator/modules/Producer.h>
#include <simulator/steering/Faults.h>

#include <algorithm>
#include <cctype>
#include <cstring>
#include <fstream>
#include <iterator>
#include <utility>

namespace Simulator {
namespace {

/// A command's words, taken one after the other.
class Words
{
public:
    // Keeps only a view, so the text must outlive this object and the words taken from it.
    explicit Words(std::string_view text)
        : m_rest(text)
    {}

    std::string_view Next()
    {
        const std::string_view word = NextIfAny();
        if (word.empty())
            Refuse(GC_ERR_INVALID_PARAMETER, "The command is cut short");
        return word;
    }

    std::string_view NextIfAny()
    {
        // With only blanks left the search gives npos, which the minimum turns into the whole
        // length. The word is then empty, and that is how callers recognise the end.
        m_rest.remove_prefix(std::min(m_rest.find_first_not_of(' '), m_rest.size()));
        const std::string_view word = m_rest.substr(0, m_rest.find(' '));
        m_rest.remove_prefix(word.size());
        return word;
    }

    /// All that is left, blanks included.
    std::string_view Rest()
    {
        // Drops just the one blank that parts the last word from the rest; further blanks belong
        // to the text.
        m_rest.remove_prefix(std::min<size_t>(m_rest.starts_with(' '), m_rest.size()));
        return std::exchange(m_rest, {});
    }

private:
    std::string_view m_rest;
};

/// Splits "key=value"; the value is empty without the sign.
std::pair<std::string_view, std::string_view> Assignment(std::string_view word)
{
    // Only the first sign splits: "file=a=b" gives "file" and "a=b".
    const size_t sign = word.find('=');
    return {word.substr(0, sign), sign == word.npos ? std::string_view() : word.substr(sign + 1)};
}

std::string ReadFile(std::string_view path)
{
    std::ifstream file(std::string(path), std::ios::binary);
    if (!file)
        Refuse(GC_ERR_INVALID_PARAMETER, "Can't read " + std::string(path));
    return {std::istreambuf_iterator<char>(file), {}};
}

/// A command that is being run: the locked producer, the command's remaining words and its answer.
struct Task
{
    Producer& producer;
    Lock& lock;
    Words words;
    int32_t answer = 0;

    /// What the command changes there leaves frames alone that have fallen due before.
    Port& NextPort()
    {
        Port& port = producer.FindPort(words.Next());
        if (OpenModule* open = producer.FindOpen(port))
            open->LetTimePass(Clock::now());
        return port;
    }
};

template <class Kind>
Kind Choose(std::string_view word, std::initializer_list<std::pair<std::string_view, Kind>> choices)
{
    // The match is exact, so "gev" is refused where "GEV" is listed.
    const auto found = std::ranges::find(choices, word, &std::pair<std::string_view, Kind>::first);
    if (found == choices.end())
        Refuse(GC_ERR_INVALID_PARAMETER, "Unknown value: " + std::string(word));
    return found->second;
}

void Plug(Task& task)
{
    Words& words = task.words;
    const std::string path(words.Next());
    // Stays empty unless the command names a transport, so that a default can still be filled in
    // below.
    std::optional<Transport> transport;
    // A number out of range is moved to the nearest limit: 0 becomes 1 and 40 becomes 16.
    std::optional<int> streams;
    HotPlug hotPlug = HotPlug::Event;
    for (std::string_view word = words.NextIfAny(); !word.empty(); word = words.NextIfAny()) {
        const auto [key, value] = Assignment(word);
        if (key == "tl")
            transport = Choose<Transport>(
                value, {{"GEV", Transport::GigEVision}, {"U3V", Transport::Usb3Vision}, {"CXP", Transport::CoaXPress}});
        else if (key == "streams")
            streams = int(std::clamp<int64_t>(ParseInteger(value), 1, 16));
        else if (key == "hotplug")
            hotPlug =
                Choose<HotPlug>(value, {{"event", HotPlug::Event}, {"module", HotPlug::ModuleEvent}, {"poll", HotPlug::Poll}});
        else
            Refuse(GC_ERR_INVALID_PARAMETER, "Unknown option: " + std::string(word));
    }
    // A word without a slash is a model, which gets the transport that the producer gives for it
    // unless "tl" chose one. A word with a slash is a path and goes to the other overload.
    if (path.find('/') == path.npos)
        task.producer.Plug(Interface::Model{path, transport.value_or(task.producer.TransportOf(path)), hotPlug});
    else
        task.producer.Plug(path, transport, streams);
}

void Fail(Task& task)
{
    Words& words = task.words;
    const std::string_view call = words.Next();
    const auto code = static_cast<GC_ERROR>(ParseInteger(words.Next()));
    // Both may be left out: the count is then 1 and the skip 0. A count written as 0 means no
    // limit, as Faults::Add shows.
    const std::string_view count = words.NextIfAny(), skip = words.NextIfAny();
    const auto numberOr = [](std::string_view text, uint64_t missing) {
        return text.empty() ? missing : uint64_t(ParseInteger(text));
    };
    Faults::Get().Add(call, code, numberOr(count, 1), numberOr(skip, 0));
}

void ChangeFrame(Task& task)
{
    Words& words = task.words;
    const Port& port = task.NextPort();
    Camera& camera = task.producer.FindCamera(port.About().path);
    // Finds the stream's number by comparing addresses, so the port has to stay a reference. If
    // the loop runs up to StreamCount, the port isn't a stream of this camera.
    size_t stream = 0;
    while (stream < camera.StreamCount() && &camera.StreamPort(stream) != &port)
        ++stream;
    if (stream == camera.StreamCount())
        Refuse(GC_ERR_INVALID_ID, "Not a stream: " + port.About().path);

    // Collects all settings before anything is queued, so that a refused word leaves the camera's
    // list as it was.
    FrameChange change;
    for (std::string_view word = words.NextIfAny(); !word.empty(); word = words.NextIfAny()) {
        const auto [key, value] = Assignment(word);
        if (key == "file") {
            // The file is read now, so later changes to it have no effect on the frame.
            change.bytes = ReadFile(value);
        } else if (!key.empty() && std::isdigit(static_cast<unsigned char>(key.front()))) {
            // A key that begins with a digit is the number of an info value: "7=12" stores 12
            // under 7.
            change.info[int32_t(ParseInteger(key))] = ParseInteger(value);
        } else {
            const Feature* feature = camera.Remote().registers.Features().Find(key);
            if (!feature || feature->place != Feature::Place::Chunk)
                Refuse(GC_ERR_INVALID_ID, "No such value in a chunk: " + std::string(key));
            ParseValue(*feature, value); // refuses a bad one now rather than in the middle of a frame
            change.chunks[std::string(key)] = value;
        }
    }
    // One command adds one element, however many settings it has.
    camera.Changes(stream).push_back(std::move(change));
}

void SendEvent(Task& task)
{
    OpenModule* open = task.producer.FindOpen(task.NextPort());
    const auto type = int32_t(ParseInteger(task.words.Next()));
    // The event needs both an open module and an entry for its type. The pointer is tested first,
    // because a port may have no open module.
    if (!open || !open->events.contains(type))
        Refuse(GC_ERR_NOT_AVAILABLE, "Nobody listens to this event");
    // The data may be left out; ParseBytes then gets an empty word.
    open->Fire(type, ParseBytes(task.words.NextIfAny()));
}

// Cuts a text that is too long for the field and never writes the last byte. The field ends in a
// zero only because the caller has zeroed the record.
template <size_t size>
void Copy(char (&field)[size], std::string_view text)
{
    std::memcpy(field, text.data(), std::min(text.size(), size - 1));
}

/// Sends one record to the logging callbacks and answers how many heard it. They run without the lock, because they may call the
/// producer.
void Log(Task& task)
{
    GenTLLogRecord record{};
    record.priority = int32_t(ParseInteger(task.words.Next()));
    Copy(record.category, "Simulator");
    Copy(record.message, task.words.Rest());
    Copy(record.threadName, "Simulator");
    Copy(record.timeStamp, "2000-01-01 00:00:00,000");
    // A record numbered above the producer's level is dropped, and the answer stays 0.
    if (record.priority > task.producer.logLevel)
        return;
    // Copied while the lock is held, because another thread may change the producer's list once it
    // is released.
    const std::vector<GenTLLogCallback> callbacks = task.producer.logCallbacks;
    task.lock.unlock();
    for (GenTLLogCallback callback : callbacks)
        callback(&record);
    // The lock isn't taken again, so nothing from here on may touch the producer.
    task.answer = int32_t(callbacks.size());
}

/// "plain" alone: all usual habits; "plain off": none; else those that are named. "code=..." says how the producer answers when
/// it is asked for what isn't there.
void BePlain(Task& task)
{
    // Habits are bits that are joined into one number.
    uint32_t named = 0, usual = 0;
    bool isOff = false;
    GC_ERROR absent = GC_ERR_NOT_AVAILABLE;
    for (const Habits::Row& row : Habits::All()) {
        if (row.isUsual)
            usual |= row.habit;
    }
    // Nothing is applied until all words are read, so their order doesn't matter and a bad word
    // leaves the habits unchanged.
    for (std::string_view word = task.words.NextIfAny(); !word.empty(); word = task.words.NextIfAny()) {
        const auto [key, value] = Assignment(word);
        const auto row = std::ranges::find(Habits::All(), word, &Habits::Row::word);
        if (row != Habits::All().end())
            named |= row->habit;
        else if (key == "code")
            absent = static_cast<GC_ERROR>(ParseInteger(value));
        else if (word == "off")
            isOff = true;
        else
            Refuse(GC_ERR_INVALID_PARAMETER, "Unknown habit: " + std::string(word));
    }
    // "off" wins over named habits, and without names the usual ones hold, so "code=..." alone
    // also switches those on.
    Habits::Set(isOff ? 0 : named ? named : usual);
    // Has to come after Habits::Set, because it reads which habits are in force.
    Faults::Get().FollowHabits(absent);
}

void Reset(Task& task)
{
    // Clears the habits themselves; Faults::Reset below drops the refusals that were derived from
    // them.
    Habits::Set(0);
    Habits::ForgetBreaches();
    task.producer.Reset();
    Faults::Get().Reset();
}

void SetFeature(Task& task)
{
    Port& port = task.NextPort();
    // Taken in a statement of its own, because C++ doesn't fix the order in which a call's
    // arguments are evaluated.
    const std::string_view feature = task.words.Next();
    port.registers.Pin(feature, task.words.Rest());
}

void ChangeDescription(Task& task)
{
    Port& port = task.NextPort();
    const std::string_view feature = task.words.Next();
    port.ChangeFeature(feature, task.words.Next());
}

void PlaceFile(Task& task)
{
    Port& port = task.NextPort();
    const auto address = uint64_t(ParseInteger(task.words.Next()));
    // An unreadable file is refused before PlaceBytes is called, so the port stays as it was.
    port.PlaceBytes(address, ReadFile(task.words.Next()));
}

void SetUrl(Task& task)
{
    Port& port = task.NextPort();
    // Takes the whole rest, so the URL may contain blanks.
    port.SetUrl(std::string(task.words.Rest()));
}

struct Command
{
    std::string_view verb;
    void (*run)(Task&);
};

// Lambdas without captures turn into plain function pointers, so short commands can stand in the
// table itself. The search takes the first match, so a verb must appear once.
constexpr Command commands[] = {
    {"reset", Reset},
    {"identity", [](Task& task) { task.producer.identity = task.words.Rest(); }},
    {"plug", Plug},
    {"unplug", [](Task& task) { task.producer.Unplug(task.words.Next()); }},
    {"set", SetFeature},
    {"xml", ChangeDescription},
    {"mem", PlaceFile},
    {"url", SetUrl},
    {"fail", Fail},
    {"count", [](Task& task) { task.answer = int32_t(Faults::Get().Count(task.words.Next())); }},
    {"frame", ChangeFrame},
    {"event", SendEvent},
    {"log", Log},
    {"plain", BePlain},
    {"breaches", [](Task& task) { task.answer = Habits::BreachCount(); }},
};

} // namespace

int32_t RunCommand(std::string_view text)
{
    // Held until the command ends, unless Log releases it earlier through the task.
    Lock lock = Producer::Get().Enter();
    Task task{Producer::Get(), lock, Words(text)};
    const std::string_view verb = task.words.Next();
    const auto command = std::ranges::find(commands, verb, &Command::verb);
    if (command == std::end(commands))
        Refuse(GC_ERR_INVALID_PARAMETER, "Unknown command: " + std::string(verb));
    command->run(task);
    return task.answer;
}

} // namespace Simulator

/*
 * Drives the two internal handlers that pass images and image lists from a stream to a client's
 * callback on another thread. The image handler queues, and on Stop drops what still waits; the
 * list handler makes the stream wait while the client is busy. Promises, gates and a report of the
 * thread's end fix the order between the threads. Much of it is about ending: from outside, from
 * within the callback, and while a callback hangs.
 */
#include <tests/gentl/Modules.h>
#include <tests/support/Waiting.h>

#include <core/PtrInternal.h>
#include <events/ImageEventHandlerInternal.h>
#include <events/ImageListEventHandlerInternal.h>
#include <vexmora/Image.h>

#include <atomic>
#include <future>
#include <optional>

using namespace Vexmora;
using namespace std::chrono_literals;

namespace {

// Forwards to a function, so that each test can write its client as a lambda over its own locals.
struct Images : ImageEventHandler
{
    explicit Images(std::function<void(ImagePtr)> call)
        : call(std::move(call))
    {}
    void OnImageEvent(ImagePtr image) override { call(image); }
    std::function<void(ImagePtr)> call;
};

struct Lists : ImageListEventHandler
{
    explicit Lists(std::function<void(ImageList)> call)
        : call(std::move(call))
    {}
    void OnImageListEvent(ImageList images) override { call(images); }
    std::function<void(ImageList)> call;
};

/// Images are told apart by their width.
ImagePtr MakeImage(uint64_t width) { return Image::Create(width, 1, 0, 0, PixelFormat_Mono8, nullptr); }

ImageList MakeList(uint64_t width)
{
    ImageList list;
    list.Add(MakeImage(width));
    return list;
}

/// Reports when the calling thread has ended: nothing of the test is in use by it then.
void ReportThreadEnd(Heard<std::string>& heard)
{
    // Its destructor is the report: thread-local objects are destroyed when their thread ends,
    // after the callback has returned.
    struct Report
    {
        ~Report() { heard.Add("ended"); }
        Heard<std::string>& heard;
    };
    // Made at a thread's first call only; later calls on that thread add no second report.
    thread_local const Report report{heard};
}

/// Holds callbacks up until it is opened.
struct Gate
{
    // Good for one callback: a promise can be fulfilled once, and a second set_value would throw.
    void Wait()
    {
        entered.set_value();
        opened.get_future().wait();
    }
    std::promise<void> entered, opened;
};

TEST(ImageHandler, GetsEveryImageInOrderWhateverItThrows)
{
    const LogLines log;
    // Needs no lock: the handler's thread alone writes it, and the test reads it after Stop.
    std::vector<uint64_t> widths;
    std::promise<void> done;
    Images client([&](ImagePtr image) {
        widths.push_back(image->GetWidth());
        if (image->GetWidth() == 3)
            done.set_value();
        // Thrown after done is set, so the test needs Stop before it counts the log lines of the
        // third image.
        throw std::runtime_error("client");
    });
    ImageEventHandlerInternal handler(client);
    for (const uint64_t width : {1, 2, 3})
        handler.OnImageEvent(MakeImage(width));
    done.get_future().wait();
    handler.Stop();
    EXPECT_EQ(widths, (std::vector<uint64_t>{1, 2, 3}));
    EXPECT_EQ(log.Count("User image callback exception caught"), 3);
    EXPECT_EQ(log.Count("The callback has thrown: client"), 3);
}

TEST(ImageHandler, StopLetsTheCallbackEndAndTheRestGo)
{
    const ImagePtr waiting = MakeImage(2);
    // A count above sharesHere means that the handler still holds the image.
    const auto countShares = [&] { return PtrInternal<ImagePtr>::Share(waiting).use_count(); };
    const long sharesHere = countShares();
    std::promise<void> entered;
    std::atomic<bool> hasLeft = false;
    Images client([&](ImagePtr image) {
        EXPECT_EQ(image->GetWidth(), 1u);
        entered.set_value();
        // Returns only once the queued image is let go. Stop must therefore empty the queue before
        // it waits for the callback; the other way round each would wait for the other.
        while (countShares() > sharesHere)
            std::this_thread::sleep_for(1ms);
        hasLeft = true;
    });
    ImageEventHandlerInternal handler(client);
    handler.OnImageEvent(MakeImage(1));
    handler.OnImageEvent(waiting);
    entered.get_future().wait();
    const LogLines log;
    handler.Stop();
    EXPECT_TRUE(hasLeft);
    EXPECT_EQ(log.Count("1 waiting frame(s) are discarded"), 1);
    handler.OnImageEvent(waiting);
    EXPECT_EQ(countShares(), sharesHere) << "it takes no more";
}

TEST(ImageHandler, MayEndItselfInItsCallback)
{
    Heard<std::string> heard;
    std::optional<ImageEventHandlerInternal> handler;
    Images client([&](ImagePtr) {
        ReportThreadEnd(heard);
        // Destroys the handler on its own thread, which can't join itself.
        handler.reset();
    });
    handler.emplace(client);
    handler->OnImageEvent(MakeImage(1));
    // The thread may outlive the handler, but not the client and the list it still uses, so the
    // test waits for its end.
    EXPECT_EQ(heard.Take(1), Lines{"ended"});
}

TEST(ImageHandler, ACallbackThatDoesntReturnIsLeftToItself)
{
    const LogLines log;
    Heard<std::string> heard;
    Gate gate;
    Images client([&](ImagePtr) {
        ReportThreadEnd(heard);
        gate.Wait();
    });
    {
        // Destroyed at the end of this block with the callback still held at the gate: the
        // destructor gives up after a time and logs it.
        ImageEventHandlerInternal handler(client);
        handler.OnImageEvent(MakeImage(1));
        gate.entered.get_future().wait();
    }
    EXPECT_EQ(log.Count("Timed out waiting for internal image event handler to complete."), 1);
    // The abandoned thread still uses gate, client and heard, so it is released and awaited before
    // they go.
    gate.opened.set_value();
    EXPECT_EQ(heard.Take(1), Lines{"ended"});
}

TEST(ImageListHandler, TheStreamWaitsForSlowClients)
{
    Gate gate;
    Heard<std::string> heard;
    Lists client([&](ImageList images) {
        const uint64_t width = images.GetByIndex(0)->GetWidth();
        // The first list alone is held up; the gate can't be used twice.
        if (width == 1)
            gate.Wait();
        heard.Add(std::to_string(width));
    });
    ImageListEventHandlerInternal handler(client);
    handler.OnImageListEvent(MakeList(1));
    gate.entered.get_future().wait();

    // Blocks in the call, as the client is still busy with the first list.
    std::future<void> next = std::async(std::launch::async, [&] { handler.OnImageListEvent(MakeList(2)); });
    std::stop_source stream;
    // Waits likewise, but with a stop token. Once stopped it returns without handing over its
    // list, so "3" is never heard.
    std::future<void> stopped =
        std::async(std::launch::async, [&] { handler.OnImageListEvent(MakeList(3), stream.get_token()); });
    EXPECT_EQ(next.wait_for(20ms), std::future_status::timeout);
    stream.request_stop();
    EXPECT_EQ(stopped.wait_for(60s), std::future_status::ready) << "while the callback still runs";

    gate.opened.set_value();
    next.get();
    handler.Stop();
    EXPECT_EQ(heard.Take(2), (Lines{"1", "2"})) << "what was handed over is delivered";
}

/// Unlike an image handler's, which is left to itself after five seconds.
TEST(ImageListHandler, StopWaitsForTheCallbackHoweverLongItTakes)
{
    Gate gate;
    Lists client([&](ImageList) { gate.Wait(); });
    ImageListEventHandlerInternal handler(client);
    handler.OnImageListEvent(MakeList(1));
    gate.entered.get_future().wait();
    // The future of std::async waits in its destructor, so Stop has returned before the handler is
    // destroyed.
    const std::future<void> stopped = std::async(std::launch::async, [&] { handler.Stop(); });
    // Longer than the five seconds after which an image handler gives up.
    EXPECT_EQ(stopped.wait_for(5500ms), std::future_status::timeout);
    gate.opened.set_value();
}

TEST(ImageListHandler, StopEndsWaitingStreams)
{
    Heard<std::string> heard;
    std::optional<ImageListEventHandlerInternal> handler;
    std::future<void> waiting;
    Lists client([&](ImageList) {
        ReportThreadEnd(heard);
        // Plays a stream that is stuck handing over the next list while this callback runs.
        waiting = std::async(std::launch::async, [&] { handler->OnImageListEvent(MakeList(2)); });
        EXPECT_EQ(waiting.wait_for(20ms), std::future_status::timeout);
        // Called on the handler's own thread, it must release the waiting stream and not wait for
        // the callback it is called from.
        handler->Stop();
        EXPECT_EQ(waiting.wait_for(60s), std::future_status::ready);
    });
    handler.emplace(client);
    handler->OnImageListEvent(MakeList(1));
    EXPECT_EQ(heard.Take(1), Lines{"ended"});
}

} // namespace

/*
 * Follows events of GenTL modules to their two receivers. Errors go to every registered logging
 * handler, with the module's label as category; module events go to the node map, where they fire
 * the callbacks of their nodes. The first two tests send them through a simulated producer. The
 * last calls the list of handlers directly, to see it change while it delivers.
 */
#include <tests/gentl/Modules.h>
#include <tests/support/Waiting.h>

#include <GenApi/Features.h>
#include <events/ModuleEvents.h>
#include <gentl/XmlFileUtils.h>
#include <vexmora/GenApi/NodeCallback.h>

#include <fnmatch.h>

using namespace Vexmora;

namespace {

struct Logger : LoggingEventHandler
{
    explicit Logger(std::function<void(LoggingEventData&)> call)
        : call(std::move(call))
    {}
    void OnLoggingEvent(LoggingEventDataPtr event) override { call(*event.get()); }
    std::function<void(LoggingEventData&)> call;
};

using ModuleEventsTest = ModulesTest;

TEST_F(ModuleEventsTest, ErrorsGoToTheLoggingHandlers)
{
    Heard<std::string> heard;
    LoggingHandlers handlers;
    Logger logger([&](LoggingEventData& event) {
        heard.Add(std::string(event.GetCategoryName()) + " " + event.GetPriorityName() + " " + event.GetLogMessage());
        // fnmatch gives 0 for a match: date, time, then a fraction after a comma.
        EXPECT_EQ(::fnmatch("20*-*-* *:*:*,*", event.GetTimestamp(), 0), 0) << event.GetTimestamp();
        EXPECT_STREQ(event.GetNDC(), "");
        EXPECT_STREQ(event.GetThreadName(), "");
    });
    handlers.Register(logger);
    handlers.Register(logger); // is told once
    const ModuleHandle interface_ = OpenInterface("SimGEV");
    // Without a node map there are no module events, but errors are still delivered.
    const ModuleEvents systemEvents(system, nullptr, handlers, "sys"), interfaceEvents(interface_, nullptr, handlers, "if");
    EXPECT_FALSE(systemEvents.HasModuleEvents());
    // The code is little-endian: 0D FC FF FF is 0xFFFFFC0D, or -1011. Negative codes are logged as
    // ERROR, 0 as INFO.
    simulate("event sys 0 0DFCFFFF6C6F7374"); // -1011 "lost"
    simulate("event SimGEV 0 00000000");
    // Sorted by Take, as the two modules may report in either order.
    EXPECT_EQ(heard.Take(2), (Lines{"if INFO  (GC_ERROR: 0)", "sys ERROR lost (GC_ERROR: -1011)"}));
    EXPECT_TRUE(handlers.Unregister(logger));
    // Registering twice has left one entry, which the first call removed.
    EXPECT_FALSE(handlers.Unregister(logger));
}

TEST_F(ModuleEventsTest, FeaturesFollowTheirModule)
{
    simulate("plug Modules hotplug=module");
    const ModuleHandle interface_ = OpenInterface("Modules");
    std::shared_ptr<GenApi::NodeMap> nodeMap;
    std::shared_ptr<Port> port;
    XmlFileUtils::ConnectXmlToNodemap(interface_, nodeMap, port);

    struct Watcher
    {
        void OnChange(GenApi::INode* node) { heard.Add(node->GetName().c_str()); }
        Heard<std::string> heard;
    } watcher;
    GenApi::Register(nodeMap->GetNode("EventDeviceListChanged"), watcher, &Watcher::OnChange, GenApi::PostOutsideLock);
    // The selector comes first: the notification is switched on for the event selected at that
    // time.
    GenApi::Find<GenApi::IEnumeration>(nodeMap.get(), "EventSelector")->FromString("DeviceListChanged");
    GenApi::Find<GenApi::IEnumeration>(nodeMap.get(), "EventNotification")->FromString("On");

    LoggingHandlers handlers;
    const ModuleEvents events(interface_, nodeMap.get(), handlers, "if");
    EXPECT_TRUE(events.HasModuleEvents());
    EXPECT_EQ(simulate("plug Modules/Cam1"), 0);
    EXPECT_EQ(watcher.heard.Take(1), Lines{"EventDeviceListChanged"});
}

TEST(LoggingHandlers, HandlersMayThrowLogAndUnregister)
{
    LoggingHandlers handlers;
    int calls = 0;
    // Throws an int, so catching std::exception would not be enough.
    Logger throwing([&](LoggingEventData&) { throw ++calls; });
    Logger leaving([&](LoggingEventData& event) {
        ++calls;
        // Leaves before it sends the next event; otherwise that event would call it again without
        // end.
        handlers.Unregister(leaving);
        handlers.DeliverError("again", 1, event.GetLogMessage());
        handlers.UnregisterAll();
    });
    Logger last([&](LoggingEventData&) { ++calls; });
    // The order counts. "first" calls throwing (1) and leaving (2), which sends "again" to
    // throwing (3) and last (4). Then all are unregistered, so "first" no longer reaches last.
    for (Logger* const handler : {&throwing, &leaving, &last})
        handlers.Register(*handler);
    handlers.DeliverError("first", -1, "text");
    EXPECT_EQ(calls, 4) << "throwing twice, leaving once, the last for the second event alone";
    EXPECT_TRUE(handlers.IsEmpty());
    handlers.DeliverError("nobody", -1, "hears it");
    EXPECT_EQ(calls, 4);
}

} // namespace

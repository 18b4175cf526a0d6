/*
 * Checks how handles share, compare and refuse, and how long a Singleton lives. A handle reaches
 * its object through a holder, and assigning nullptr through the base class leaves it without one,
 * after which most uses are refused. The Singleton counts its users: GetInstance adds one,
 * ReleaseInstance takes one away, and the last release destroys the object.
 */
#include <tests/support/Failures.h>

#include <core/Singleton.h>
#include <vexmora/Exception.h>
#include <vexmora/Handles.h>

#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

using namespace Vexmora;

namespace {

/// Puts objects into handles, as the library's internal handles do. The handle never looks inside them.
struct FilledPtr : CameraPtr
{
    explicit FilledPtr(const std::shared_ptr<int>& object)
    {
        // Shares ownership of the int while pointing to it as a camera. The cast holds only as
        // long as nobody dereferences the pointer.
        m_holder->object = {object, reinterpret_cast<ICameraBase*>(object.get())};
    }
};

TEST(Handle, SharesItsObject)
{
    auto object = std::make_shared<int>();
    CameraPtr first = FilledPtr(object), second;
    second = first;
    // The three owners are object, first and second; the temporary FilledPtr is gone.
    EXPECT_EQ(object.use_count(), 3);
    EXPECT_TRUE(first == second);
    EXPECT_TRUE(first == FilledPtr(object));
    EXPECT_EQ(static_cast<void*>(first.get()), object.get());

    first = nullptr; // a named handle stays usable
    EXPECT_FALSE(first);
    EXPECT_TRUE(first == nullptr);
    EXPECT_TRUE(first != second);
    first = second;
    EXPECT_TRUE(first.IsValid());
    // An empty handle assigned along the chain releases both shares, and the count falls from 3 to
    // 1.
    first = second = CameraPtr();
    EXPECT_EQ(object.use_count(), 1);
}

TEST(Handle, RefusesToGiveOutWhatItLacks)
{
    const CameraPtr camera;
    const std::string scope = "Vexmora::BasePtr<class Vexmora::Camera,class Vexmora::ICameraBase>::";
    const struct
    {
        Exception refusal;
        const char* operation;
    } cases[] = {
        {Caught([&] { camera.get(); }), "get"},
        {Caught([&] { camera.operator->(); }), "operator ->"},
        {Caught([&] { static_cast<void>(static_cast<Camera*>(camera)); }), "operator class Vexmora::Camera *"},
    };
    for (const auto& [refusal, operation] : cases) {
        EXPECT_EQ(refusal.GetError(), VEXMORA_ERR_INVALID_ADDRESS);
        EXPECT_STREQ(refusal.GetErrorMessage(), "NULL pointer dereferenced.");
        EXPECT_STREQ(refusal.GetFileName(), "Public\\BasePtr.cpp");
        EXPECT_EQ(refusal.GetFunctionName(), scope + operation);
    }
}

TEST(Handle, WithoutHolderTakesNothingButNull)
{
    CameraPtr named, other;
    // Through this reference the assignments use the operators of BasePtr, not those of CameraPtr.
    BasePtr<Camera, ICameraBase>& camera = named;
    camera = nullptr;
    // The second time there is no holder left to drop, which must not matter.
    camera = nullptr;
    EXPECT_FALSE(camera.IsValid());
    EXPECT_TRUE(camera == nullptr);
    const BasePtr<Camera, ICameraBase> copy(camera);
    EXPECT_TRUE(copy == 0);

    // camera and named are the same handle. Its lack of a holder is refused as target, as source
    // and on either side of a comparison.
    const Exception refusals[] = {
        Caught([&] { camera = 0; }),          Caught([&] { camera = other; }),        Caught([&] { other = named; }),
        Caught([&] { return camera == 0L; }), Caught([&] { return other != named; }),
    };
    for (const Exception& refusal : refusals)
        EXPECT_EQ(refusal.GetError(), VEXMORA_ERR_INVALID_ADDRESS) << refusal.GetFunctionName();
}

TEST(Handle, RefusesNumbers)
{
    CameraPtr camera;
    BasePtr<Camera, ICameraBase>& base = camera;
    // A number other than zero is a wrong parameter, not a missing address, and leaves the handle
    // null.
    for (const Exception& refusal :
         {Caught([&] { base = 5; }), Caught([&] { return base == 5; }), Caught([&] { return base != 7L; })}) {
        EXPECT_EQ(refusal.GetError(), VEXMORA_ERR_INVALID_PARAMETER);
        EXPECT_STREQ(refusal.GetErrorMessage(), "Parameter is already set. argument was expected to be NULL.");
    }
    EXPECT_TRUE(base == 0);
}

struct Service : Singleton<Service>
{
    Service()
    {
        // Throws before the object is counted, because a constructor that fails gets no matching
        // destructor call.
        if (fail)
            throw std::runtime_error("no");
        ++alive;
    }
    ~Service() { --alive; }
    inline static bool fail = false;
    inline static int alive = 0;
};

TEST(Singleton, LivesFromItsFirstUserToItsLast)
{
    // A release without any user must not disturb the count.
    Service::ReleaseInstance();
    Service::fail = true;
    // A failed construction must not count as a use, or the two releases below would leave the
    // object alive.
    EXPECT_THROW(Service::GetInstance(), std::runtime_error);
    Service::fail = false;
    Service* service = Service::GetInstance();
    EXPECT_EQ(Service::GetInstance(), service);
    Service::ReleaseInstance();
    EXPECT_EQ(Service::alive, 1);
    Service::ReleaseInstance();
    EXPECT_EQ(Service::alive, 0);
}

TEST(Singleton, IsPreparedAgainWhenSomebodyHasUsedItMeanwhile)
{
    int preparations = 0;
    Service::GetInstance();
    Service::ReleaseInstance([&](Service&) {
        // The first preparation takes and returns a use, so its work may be outdated and it must
        // run again. The second leaves the count alone and the object can go.
        if (++preparations == 1) {
            Service::GetInstance();
            Service::ReleaseInstance();
        }
    });
    EXPECT_EQ(preparations, 2);
    EXPECT_EQ(Service::alive, 0);
}

} // namespace

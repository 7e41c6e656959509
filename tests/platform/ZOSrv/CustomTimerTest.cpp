/*
 * Checks that a custom timer calls back once, counts anew from its last change, and can't be
 * changed or deleted once it is over.
 */
#include "ZOSrv/CustomTimer.h"
#include "Windows/Input.h"
#include "Windows/Message.h"

TEST(CustomTimerTest, CallsOnceAfterTheLastChange)
{
    Clock::Set(1000);
    int calls = 0;
    uintptr_t timer = 0;
    timer = ZOxCustomTimer::CreateCustomTimer(
        [&] {
            ++calls;
            EXPECT_EQ(ZOxCustomTimer::ChangeCustomTimer(timer, 100), 0u); // it is over
        },
        500);
    const uintptr_t deleted = ZOxCustomTimer::CreateCustomTimer([&] { calls += 10; }, 100);
    EXPECT_TRUE(ZOxCustomTimer::DeleteCustomTimer(deleted));
    EXPECT_FALSE(ZOxCustomTimer::DeleteCustomTimer(deleted));

    PumpMessagesFor(400);
    // At the next check 800 ms have passed since the start but 400 since this change, so the call
    // is still 100 ms away.
    timer = ZOxCustomTimer::ChangeCustomTimer(timer, 500);
    PumpMessagesFor(400);
    EXPECT_EQ(calls, 0);
    PumpMessagesFor(200);
    EXPECT_EQ(calls, 1);
    PumpMessagesFor(2000);
    EXPECT_EQ(calls, 1);
}

/*
 * Checks that handing round the idle turn survives the destruction of one worker by another, and
 * that one worker's wish for more is enough for a true result.
 */
#include "MFC/Idle.h"

namespace {

class Worker : public JAxIdle
{
public:
    explicit Worker(std::function<bool(int)> work) : m_work(std::move(work)) {}
    bool OnIdle(int count) override { return m_work(count); }

private:
    std::function<bool(int)> m_work;
};

} // namespace

TEST(Idle, EverybodyGetsATurnWhoIsStillThere)
{
    std::string log;
    std::unique_ptr<Worker> second;
    Worker first([&](int count) {
        log += "a" + std::to_string(count);
        second.reset();
        return false;
    });
    second = std::make_unique<Worker>([&](int) { return log += "b", true; });
    Worker third([&](int count) { return log += "c", count < 1; });
    // Gives "a0" and "c": the first worker destroys the second before its turn comes.
    EXPECT_TRUE(JAxIdle::GiveTurn(0));
    EXPECT_FALSE(JAxIdle::GiveTurn(1));
    EXPECT_EQ(log, "a0ca1c");
}

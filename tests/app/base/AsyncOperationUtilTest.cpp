#include "app/base/AsyncOperationUtil.h"
#include "tests/engine/EngineTest.h"

class AsyncOperationUtilTest : public EngineTest {
protected:
    static Task<int> Answer(double after, bool fails = false) {
        if (after > 0) co_await Delay(after);
        if (fails) throw std::runtime_error("no answer");
        co_return 42;
    }
    static Task<> Fail() {
        co_await Delay(100);
        throw std::runtime_error("nobody needs the answer");
    }
};

TEST_F(AsyncOperationUtilTest, WorkHasItsTime) {
    auto quick = AsyncOperationUtil::RunWithTimeout(Answer(100), 200);
    auto broken = AsyncOperationUtil::RunWithTimeout(Answer(100, true), 200);
    auto fruitless = AsyncOperationUtil::RunWithTimeout(Fail(), 200);
    auto task = Answer(300);
    auto slow = AsyncOperationUtil::RunWithTimeout(task, 200);
    EXPECT_EQ(AsyncOperationUtil::RunWithTimeout(Answer(0), 0).Result(), 42);
    Seconds(0.25);
    EXPECT_EQ(quick.Result(), 42);
    EXPECT_THROW(broken.Result(), std::runtime_error);
    EXPECT_NO_THROW(fruitless.Result());
    EXPECT_THROW(slow.Result(), TimeoutError);
    Seconds(0.1);
    EXPECT_EQ(task.Result(), 42) << "it goes on by itself";
}

#include "engine/base/Routine.h"
#include "tests/engine/EngineTest.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {
class TaskTest : public EngineTest {
protected:
    std::vector<std::string> steps;
};

class Worker : public Kept {
public:
    explicit Worker(std::vector<std::string>& s) : steps(s) {}
    ~Worker() override { steps.push_back("memory gone"); }

    Task<> Work(int milliseconds) {
        steps.push_back("begun");
        co_await Delay(milliseconds);
        steps.push_back(IsAlive() ? "alive" : "ended, memory still there");
    }
    Task<> Poll() {
        while (true) co_await WorkOnce();
    }
    Routine Count(int times) {
        for (int i = 0; i < times; ++i) {
            steps.push_back(std::to_string(i));
            co_await NextFrame();
        }
        co_await Seconds(0.1);
        steps.push_back("counted");
    }
    Routine CountTwice() {
        co_await Count(1);
        co_await Count(1);
    }

private:
    Task<> WorkOnce() {
        co_await Delay(50);
        steps.push_back("polled");
    }
    std::vector<std::string>& steps;
};

Task<> Note(std::vector<std::string>* steps, std::string what, Wait wait) {
    try {
        co_await wait;
        steps->push_back(what);
    } catch (const Cancelled&) { steps->push_back(what + " cancelled"); }
}

Task<int> Fail(int milliseconds) {
    co_await Delay(milliseconds);
    throw std::runtime_error("the milk is spilt");
}

Task<> Follow(Task<> shared) { co_await shared; }

Task<std::string> Catch(Task<int> failing) {
    try {
        co_await failing;
    } catch (const std::runtime_error& error) { co_return error.what(); }
    co_return "";
}

Task<int> AwaitBroken(int* tests) {
    co_await Until([tests]() -> bool {
        if (++*tests == 2) throw std::runtime_error("the milk is spilt");
        return false;
    });
    co_return 0;
}

Task<> TakeTurn(Semaphore* door, std::vector<std::string>* steps, std::string name, CancellationToken token) {
    auto turn = co_await door->Enter(token);
    steps->push_back(name + " in");
    co_await NextFrame();
    steps->push_back(name + " out");
}
} // namespace

TEST_F(TaskTest, NothingGoesOnInTheBackgroundButTheTimeOfDay) {
    Note(&steps, "delay", Delay(100)).Forget();
    Note(&steps, "frame", NextFrame()).Forget();
    const Clock::Moment before = Clock::Now();
    MainLoop::BackgroundEntered(true);
    Frames(120);
    EXPECT_THAT(steps, IsEmpty());
    EXPECT_NEAR(std::chrono::duration<double>(Clock::Now() - before).count(), 2, 0.01);
    MainLoop::BackgroundEntered(false);
    Frames(1);
    EXPECT_THAT(steps, ElementsAre("frame"));
    Frames(6);
    EXPECT_THAT(steps, ElementsAre("frame", "delay"));
}

TEST_F(TaskTest, RunsAtOnceAndKeepsTheMemoryOfItsObjectUntilItsBodyEnds) {
    auto worker = Make<Worker>(steps);
    Task<> work = worker->Work(40);
    EXPECT_THAT(steps, ElementsAre("begun"));
    worker = nullptr;
    Frames(5);
    EXPECT_THAT(steps, ElementsAre("begun", "ended, memory still there", "memory gone"));
    EXPECT_TRUE(work.IsDone());
}

TEST_F(TaskTest, EndsWithItsOwnerTogetherWithWhatItAwaits) {
    auto worker = Make<Worker>(steps), owner = Make<Worker>(steps);
    Task<> polling = worker->Poll();
    polling.BindTo(*owner);
    Frames(5);
    EXPECT_THAT(steps, ElementsAre("polled"));
    owner = nullptr;
    steps.clear();
    Frames(10);
    EXPECT_THAT(steps, IsEmpty());
    EXPECT_TRUE(polling.IsCancelled());
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(TaskTest, RunsOnByItselfWhenThoseWhoAwaitItHaveGone) {
    auto manager = Make<Worker>(steps), page = Make<Worker>(steps);
    Task<> download = manager->Work(40);
    TaskHandle(download).Forget();
    Follow(download).BindTo(*page);
    page = nullptr;
    steps.clear();
    Frames(5);
    EXPECT_THAT(steps, ElementsAre("alive"));
    EXPECT_TRUE(download.IsDone());
}

TEST_F(TaskTest, GoesOnInTheOrderInWhichWaitsBegan) {
    Note(&steps, "50 ms", Delay(50)).Forget();
    Note(&steps, "frame", NextFrame()).Forget();
    Note(&steps, "10 ms", Delay(10)).Forget();
    Frames(1);
    EXPECT_THAT(steps, IsEmpty()) << "every wait includes a layout pass";
    Frames(1);
    EXPECT_THAT(steps, ElementsAre("frame", "10 ms"));
    Frames(1);
    EXPECT_THAT(steps, ElementsAre("frame", "10 ms", "50 ms"));
}

TEST_F(TaskTest, CancellingEndsTheWaitButGoesOnInTheNextTurn) {
    CancellationSource source;
    CancellationSource follower{source.Token()};
    source.Token().OnCancel([&] { steps.push_back("callback"); });
    Note(&steps, "wait", Delay(5000, follower.Token())).Forget();
    source.Cancel();
    source.Cancel();
    EXPECT_THAT(steps, ElementsAre("callback"));
    Frames(1);
    EXPECT_THAT(steps, ElementsAre("callback", "wait cancelled"));
    source.Release();
    source.CancelAfter(10);
    Note(&steps, "late", Delay(10, source.Token())).Forget();
    EXPECT_EQ(steps.back(), "late cancelled") << "at once";

    CancellationSource page;
    CancellationSource download{page.Token()};
    page = CancellationSource();
    EXPECT_TRUE(download.IsCancelled()) << "what it follows is gone";

    CancellationSource latest;
    latest.Token().OnCancel([&] { latest.Renew(); });
    latest.Cancel();
    EXPECT_FALSE(latest.IsCancelled()) << "renewed by the callback";

    CancellationSource timed;
    timed.CancelAfter(100);
    Frames(5);
    EXPECT_FALSE(timed.IsCancelled());
    Frames(2);
    EXPECT_TRUE(timed.IsCancelled());
}

TEST_F(TaskTest, AFailureGoesToWhoeverAwaitsItOrElseToTheLog) {
    Task<int> failing = Fail(10);
    Task<std::string> first = Catch(failing), second = Catch(failing);
    Frames(3);
    EXPECT_EQ(first.Result() + ", " + second.Result(), "the milk is spilt, the milk is spilt");
    EXPECT_EQ(Catch(failing).Result(), "the milk is spilt") << "even after its end, without a wait";
    EXPECT_THAT(log, IsEmpty());
    Fail(10).Forget();
    Frames(3);
    EXPECT_THAT(log, ElementsAre("the milk is spilt"));

    int tests = 0;
    const Task<std::string> waiting = Catch(AwaitBroken(&tests));
    Frames(5);
    EXPECT_EQ(waiting.Result(), "the milk is spilt") << "in the condition of a wait";
    EXPECT_EQ(tests, 2);
}

TEST_F(TaskTest, WaitsForSeveral) {
    Promise<int> promise;
    Task<int> any =
        WhenAny({Note(&steps, "late", Delay(90)), promise.Result(), Note(&steps, "b", Delay(50))});
    promise.Complete(7);
    promise.Complete(8);
    Task<> all = WhenAll({promise.Result(), Note(&steps, "all", Delay(90))});
    Frames(3);
    EXPECT_EQ(any.Result(), 1);
    EXPECT_EQ(promise.Result().Result(), 7);
    EXPECT_FALSE(all.IsOver());
    Frames(6);
    EXPECT_TRUE(all.IsDone());
}

TEST_F(TaskTest, ASemaphoreLetsTasksInOneByOne) {
    Semaphore door;
    CancellationSource gaveUp;
    TakeTurn(&door, &steps, "a", {}).Forget();
    TakeTurn(&door, &steps, "b", gaveUp.Token()).Forget();
    TakeTurn(&door, &steps, "c", {}).Forget();
    TakeTurn(&door, &steps, "d", {}).Forget();
    gaveUp.Cancel();
    Frames(10);
    EXPECT_THAT(steps, ElementsAre("a in", "a out", "c in", "c out", "d in", "d out"));
}

TEST_F(TaskTest, TheAppEndsWhileTasksWait) {
    auto worker = Make<Worker>(steps);
    worker->Poll().Forget();
    Note(&steps, "wait", Delay(5000)).Forget();
    worker = nullptr;
    MainLoop::Close();
    EXPECT_THAT(steps, UnorderedElementsAre("wait cancelled", "memory gone"));
}

TEST_F(TaskTest, RoutinesAdvanceOnceAFrameAndStopWithThoseTheyWaitFor) {
    auto worker = Make<Worker>(steps);
    Routine routine = worker->CountTwice();
    EXPECT_THAT(steps, IsEmpty()) << "it begins when it is started";
    routine.Start();
    Frames(8);
    EXPECT_THAT(steps, ElementsAre("0", "counted", "0"));
    routine.Stop();
    Frames(20);
    EXPECT_THAT(steps, ElementsAre("0", "counted", "0"));
    EXPECT_TRUE(routine.IsCancelled());

    steps.clear();
    Clock::SetScale(0);
    Routine still = worker->Count(0);
    still.Start();
    Frames(60);
    EXPECT_THAT(steps, IsEmpty()) << "its seconds are scaled";
}

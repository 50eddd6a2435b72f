#include "tests/engine/EngineTest.h"

using testing::ElementsAre;

namespace {
class Listener : public Kept {
public:
    std::function<void()> atEnd;

private:
    void Ended() override {
        if (atEnd) atEnd();
    }
};
class EventTest : public EngineTest {};
} // namespace

TEST_F(EventTest, HandlersMayDoAnythingToTheEventThatCallsThem) {
    auto event = std::make_unique<Event<int>>();
    std::vector<std::string> calls;
    auto listener = Make<Listener>();
    HandlerId last = 0;
    event->Add([&](int n) {
        calls.push_back("first " + std::to_string(n));
        if (n > 0) return event->Raise(n - 1);
        event->Remove(last);
        event->Add([&](int) { calls.push_back("added"); });
        listener = nullptr;
        event.reset();
    });
    event->Add([](int) { throw std::runtime_error("oops"); });
    event->Add(*listener, [&](int) { calls.push_back("owner gone"); });
    last = event->Add([&](int) { calls.push_back("removed"); });
    event->Raise(1);
    EXPECT_THAT(calls, ElementsAre("first 1", "first 0"));
    EXPECT_THAT(log, ElementsAre("oops", "oops"));
}

TEST_F(EventTest, ReferencesReadAsNoneOnceTheirObjectHasEnded) {
    auto held = Make<Listener>();
    Ref<Listener> ref = held;
    EXPECT_TRUE(ref);
    held = nullptr;
    EXPECT_FALSE(ref);
    EXPECT_THROW(ref->IsAlive(), MissingError);
}

TEST_F(EventTest, HandlersThatGoMayTakeOthersWithThem) {
    Event<> event;
    auto first = Make<Listener>();
    const HandlerId others[] = {event.Add([] {}), event.Add([] {})};
    first->atEnd = [&] {
        for (HandlerId other : others) event.Remove(other);
    };
    const HandlerId last = event.Add([first] {});
    first = nullptr;
    event.Remove(last); // this handler held the last reference to the listener
    EXPECT_FALSE(event.HasHandlers());
}

#include "app/grownups/GrownupGateSpawner.h"
#include "app/grownups/GrownupGateUtil.h"
#include "app/qvui/events/GrownupGateEvents.h"
#include "engine/device/Language.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "tests/app/user/FamilyTest.h"

#include <fmt/core.h>

class GrownupGateTest : public FamilyTest {
protected:
    GrownupGateTest() {
        Resources::SetFolder("content");
        auto tell = [this](Event<>& event, const char* name) {
            event.Add(*listener, [this, name] { told.push_back(name); });
        };
        tell(GrownupGateEvents::OpenedGrownupGate, "opened");
        tell(GrownupGateEvents::ClosingGrownupGatePassed, "closing, passed");
        tell(GrownupGateEvents::ClosingGrownupGateFailed, "closing, failed");
        tell(GrownupGateEvents::ClosedGrownupGatePassed, "passed");
        tell(GrownupGateEvents::ClosedGrownupGateFailed, "failed");
        tell(GrownupGateEvents::ClosedGrownupGate, "closed");
    }
    void Spawn(const std::string& name, bool early = false) {
        GrownupGateSpawner::I().SpawnGrownupGate([this, name] { told.push_back(name); },
                                                 GrownupGateAnalyticsDestination::BookUnlock, early);
    }
    static Ref<Element> Page() {
        return GrownupGateSpawner::I().Gate()->GetObject()->Get<Document>()->Root();
    }
    static void Press(const std::string& name) { Page()->Q<Button>(name)->Clicked(); }
    // The keys for the requested numbers.
    static std::vector<std::string> RightKeys() {
        std::vector<std::string> keys;
        auto& spelled = GrownupGateUtil::NumbersSpelled();
        for (int word = 0; word < 3; ++word)
            for (int key = 0; key < 9; ++key) {
                std::string name = fmt::format("KeypadButton{}", key);
                size_t number = size_t(std::stoi(Page()->Q<Button>(name)->Text()));
                if (Language::Upper(spelled[number]) ==
                    Page()->Q<Label>(fmt::format("WordNumberLabel{}", word))->Text())
                    keys.push_back(name);
            }
        return keys;
    }

    struct Listener : Kept {};
    Held<Listener> listener = Make<Listener>();
    std::vector<std::string> told;
};

using testing::ElementsAre;

TEST_F(GrownupGateTest, AsksForThreeNumbersThatFitAndDiffer) {
    struct Case {
        std::vector<int> numbers;
        bool isSimple, isValid;
    };
    for (auto& [numbers, isSimple, isValid] :
         {Case{{12, 40, 96}, false, true}, Case{{73, 87, 97}, false, false}, Case{{40, 44, 96}, false, false},
          Case{{3, 7, 9}, true, true}})
        EXPECT_EQ(GrownupGateUtil::IsNumberWordCombinationValid(numbers, {0, 1, 2}, isSimple), isValid)
            << testing::PrintToString(numbers);
}

TEST_F(GrownupGateTest, OnlyTheRightNumbersInTheirOrderPass) {
    Spawn("lesson");
    Seconds(1);
    auto keys = RightKeys();
    ASSERT_EQ(keys.size(), 3u);
    for (int i : {1, 0, 2}) Press(keys[size_t(i)]);
    Seconds(0.6);
    EXPECT_THAT(told, ElementsAre("opened"));
    EXPECT_NE(RightKeys(), keys) << "after a mistake, the gate asks for other numbers";
    for (auto& key : RightKeys()) Press(key);
    Seconds(2);
    EXPECT_THAT(told, ElementsAre("opened", "closing, passed", "passed", "lesson", "closed"));
    EXPECT_FALSE(GrownupGateSpawner::I().Gate());

    told.clear();
    Spawn("fog", true);
    Seconds(1);
    for (auto& key : RightKeys()) Press(key);
    Seconds(2);
    EXPECT_THAT(told, ElementsAre("opened", "closing, passed", "fog", "passed", "closed"));
}

TEST_F(GrownupGateTest, ClosesOnceHoweverOftenItIsAsked) {
    Spawn("lesson");
    Seconds(0.2);
    for (int i = 0; i < 3; ++i) Press("CloseButton"), Seconds(0.1);
    Spawn("book");
    Seconds(2);
    EXPECT_THAT(told, ElementsAre("closing, failed", "opened")) << "only the second gate has opened";
    EXPECT_TRUE(GrownupGateSpawner::I().Gate());
    for (auto& key : RightKeys()) Press(key);
    Seconds(0.4);
    Press("CloseButton"); // too late: the gate has been passed
    Seconds(1);
    EXPECT_THAT(told,
                ElementsAre("closing, failed", "opened", "closing, passed", "passed", "book", "closed"));
}

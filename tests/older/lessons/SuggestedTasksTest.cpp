#include "engine/scene/ObjectTemplate.h"
#include "older/lessons/UILessonSuggestedTasks.h"
#include "older/lessons/UILessonTaskNavScrubber.h"
#include "tests/engine/ContentTest.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> heard;

class Listener : public Script {
public:
    const Messages& Handlers() const override {
        static const Messages all{{"SuggestedTaskCardGameStartMsg", &Listener::StartGame},
                                  {"SuggestedTaskBookReadMsg", &Listener::ReadBook},
                                  {"NavActivityCardClickedMsg", &Listener::OpenPage}};
        return all;
    }

private:
    void StartGame(std::string game) { heard.push_back(game); }
    void ReadBook(int book) { heard.push_back("book " + std::to_string(book)); }
    void OpenPage(int page) { heard.push_back("page " + std::to_string(page)); }
};

class SuggestedTasksTest : public ContentTest {
protected:
    SuggestedTasksTest() { heard.clear(); }
    const Ref<Object> map = Object::New("Map");
};

TEST_F(SuggestedTasksTest, OfTwoQuickTapsOnlyTheFirstCounts) {
    map->Add<Listener>();
    const Ref<Object> sheet = Object::New("Sheet", map);
    sheet->Add<UILessonSuggestedTasks>();
    sheet->Send("SuggestedTaskCardStartMsg", std::string());
    sheet->Send("SuggestedTaskCardStartMsg", std::string("party_time"));
    sheet->Send("SuggestedTaskBookCardMsg", 7);
    EXPECT_THAT(heard, ElementsAre("party_time"));
}

TEST_F(SuggestedTasksTest, PagesThatTheChildHasntReachedCantBeJumpedTo) {
    map->Add<Listener>();
    Write("Card.xml", R"(<Object name="Card"><UINavScrubberActivity overlay="#Veil" checkmarkObj="#Tick"/>
        <Object name="Veil"/><Object name="Tick"/></Object>)");
    const Ref<Object> card = Resources::Load<ObjectTemplate>("Card")->Instantiate();
    const auto page = card->Get<UINavScrubberActivity>();
    page->Setup(map, 3);
    for (auto [lastReached, isComplete] : {std::pair(1, false), {3, false}, {1, true}}) {
        page->SetCurrentState(lastReached, isComplete);
        page->OnActivityNavCardClicked();
        heard.push_back(card->Find("Tick")->IsActive() ? "ticked" : "not yet");
    }
    EXPECT_THAT(heard, ElementsAre("not yet", "page 3", "not yet", "page 3", "ticked"));
}

} // namespace

#include "older/lessons/LessonQueries.h"
#include "engine/store/Files.h"
#include "tests/engine/ContentTest.h"

namespace {

// Records what the panel asks for.
class Asked : public Script {
public:
    int restartAt = -1;
    const Messages& Handlers() const override {
        static const Messages all{{"LessonRestartRequestedMsg", &Asked::Restart}};
        return all;
    }

private:
    void Restart(int task) { restartAt = task; }
};

class LessonQueriesTest : public ContentTest {
protected:
    LessonQueriesTest() { Files::SetDataFolder(folder); } // analytics are stored there
    Ref<Object> Make(const std::string& text) {
        const std::string name = "Made " + std::to_string(++made);
        Write(name + ".xml", text);
        return Resources::Load<ObjectTemplate>(name)->Instantiate();
    }
    int made = 0;
};

TEST_F(LessonQueriesTest, ALessonRestartsAtTheWordsForItsBook) {
    const std::string words = "<Object><LessonTaskInfo type='WORD_READING'/></Object>",
                      book = "<Object><LessonTaskInfo type='BOOK'/></Object>",
                      song = "<Object><LessonTaskInfo type='ALPHABET_SONG'/></Object>";
    constexpr int NotAsked = -1;
    const struct {
        std::string tasks;
        int current, restartAt;
    } cases[] = {
        {song + words + book, 0, 0}, {song + words + book, 1, NotAsked}, {song + words + book, 2, 1},
        {song + words + song, 2, 0}, {song + song + book, 2, 0},
    };
    for (auto& [tasks, current, restartAt] : cases) {
        const auto lesson = Make("<Object><LessonContents/>" + tasks + "</Object>")->Get<LessonContents>();
        const auto panel =
            Make("<Object active='false'><UILessonRestartLessonQuery questionText='#T' yesText='#T' "
                 "noText='#T'/><Object name='T'><CanvasText/></Object></Object>");
        const auto owner = Object::New("Owner")->Add<Asked>();
        panel->Get<UILessonRestartLessonQuery>()->Show(owner->GetObject(), *lesson, current);
        panel->Send("OnYesButtonClicked");
        EXPECT_EQ(owner->restartAt, restartAt) << "at task " << current << " of " << tasks;
        EXPECT_FALSE(panel->IsActive());
    }
}

} // namespace

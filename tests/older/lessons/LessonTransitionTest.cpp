#include "older/lessons/UILessonTransition.h"
#include "tests/engine/ContentTest.h"

namespace {

class Waiting : public Script {
public:
    bool canChangePages = false;
    const Messages& Handlers() const override {
        static const Messages all{{"LessonTaskTransitionHalfCompleteMsg", &Waiting::ScreenIsCovered}};
        return all;
    }

private:
    void ScreenIsCovered() { canChangePages = true; }
};

using LessonTransitionTest = ContentTest;

TEST_F(LessonTransitionTest, TellsItsOwnerOnceTheScreenIsCovered) {
    Write("UI/Lessons/Task Kinds.xml",
          "<LessonTaskKinds><BOOK name='Book' color='#00ff00'/></LessonTaskKinds>");
    Write("Moves.xml", R"(<Animation><clips><Clip name="Panel Open">
        <calls><Call time="0.5" method="TransitionFillScreenMsg"/></calls></Clip></clips>
        <layers><Layer><State clip="Panel Open"/></Layer></layers></Animation>)");
    Write("Panel.xml", R"(<Object name="Panel" active="false"><SoundSource/><Animator animation="Moves"/>
        <UILessonTransition taskBackgroundImg="#Ground" taskNumberText="#Number" taskNameText="#Name"
            detailsAnimator="#Panel" transitionAnimator="#Panel" showDetailsAnimationName="Panel Open"/>
        <Object name="Ground"><CanvasImage/></Object>
        <Object name="Number"><CanvasText/></Object><Object name="Name"><CanvasText/></Object></Object>)");
    const Ref<Object> panel = Resources::Load<ObjectTemplate>("Panel")->Instantiate();
    const auto owner = Object::New("Owner")->Add<Waiting>();
    const auto task = Object::New("Task")->Add<LessonTaskInfo>();
    task->Type = LessonTaskType::BOOK;

    panel->Get<UILessonTransition>()->StartTransition(owner->GetObject(), {task, 4});
    EXPECT_EQ(panel->Find("Number")->Get<CanvasText>()->text, "4");
    EXPECT_EQ(panel->Find("Name")->Get<CanvasText>()->text, "Book");
    EXPECT_EQ(panel->Find("Ground")->Get<CanvasImage>()->color, task->Kind().color);
    Frames(20);
    EXPECT_FALSE(owner->canChangePages);
    Frames(20);
    EXPECT_TRUE(owner->canChangePages);
}

} // namespace

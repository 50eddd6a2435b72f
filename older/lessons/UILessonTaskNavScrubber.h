// UILessonTaskNavScrubber: cards for jumping between the pages of a task: the task's own card, a title for
// each group of pages, and a card for each page.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "older/lessons/LessonContents.h"

class UILessonTaskNavScrubber : public Script {
public:
    void Show(const Ref<LessonTaskInfo>& lessonTaskInfo, const Sprite& taskSprite);
    void Hide() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    Ref<CanvasImage> taskCardBackingImg, taskCardImg;
    Ref<CanvasText> taskNameText;
};

class UINavScrubberSubTask : public Script {
public:
    Asset<ObjectTemplate> NavActivityTemplate; // template for the cards of its pages
    void SetTitle(const std::string& title) { titleText->text = title; }

    void Fields(Archive& archive) override;

private:
    Ref<CanvasText> titleText;
};

// A page's card. If the child has reached the page, a tap on the card sends "NavActivityCardClickedMsg" with
// the page's number to the card's owner.
class UINavScrubberActivity : public Script {
public:
    void Setup(Ref<Object> owner, int activityNumber);
    void SetCurrentState(int lastActivityReached, bool isTaskComplete);
    void OnActivityNavCardClicked();
    Ref<Object> ActivityHolder() const { return activityTemplateHolder; } // holds the page's picture

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float CurrentScale = 1.2f;

    Ref<Object> overlay, outlineObj, checkmarkObj, activityTemplateHolder, owner;
    int activityNumber = 0;
};

// LessonActivityInfo: the contents of a task's page, as written by its author. Each kind of page has its own
// component, with the same attributes that all lessons use: `say`, `hint`, `sliders` and so on.
#pragma once

#include "app/media/TooltipType.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/scene/ObjectTemplate.h"

ENUM(LessonActivityType, NONE, BOOK, COMPREHENSION_FIND, COMPREHENSION_QUESTION, COMPREHENSION_SORTING,
     GRAPHEME_DISPLAY, LETTER_DISPLAY, NEW_LETTER, REWARD, SOUND_SLIDER, TAP_SOUND_MULTIPLE, TAP_SOUND,
     TRACING_AND_WRITING, WRITING, VIDEO, NEW_SOUND, SOUND_SLIDER_ONBOARDING, ONBOARDING_DEFAULT,
     ONBOARDING_ONE_IMAGE, ONBOARDING_THREE_COL, ONBOARDING_THREE_CARDS)

// The position of something within its parent's rectangle.
struct RectPosition {
    Vector2 anchoredPosition, anchorsMin{0.5f, 0.5f}, anchorsMax{0.5f, 0.5f};
    FIELDS(anchoredPosition, anchorsMin, anchorsMax)

    void Apply(const Ref<CanvasRect>& rect) const {
        rect->SetAnchors({anchorsMin, anchorsMax});
        rect->SetAnchoredPosition(anchoredPosition);
    }
};

ENUM(TooltipOrientation, Right, Left, UpsideDownRight, UpsideDownLeft)

struct TooltipInfo {
    RectPosition position;
    std::string parentName; // the part of the page it explains
    std::string tooltipText = "Tooltip text";
    TooltipOrientation orientation = TooltipOrientation::Right;
    FIELDS(position, parentName, tooltipText, orientation)
};

class LessonActivityInfo : public Component {
public:
    std::string parentPrompt, hintPrompt, grownupInstructions; // for the grown-up
    bool IsSystemModeled = false;                              // the page can demonstrate what to do
    bool IsBasicText = false;
    std::vector<TooltipInfo> Tooltips;
    bool ShowTooltipsDismissPrompt = false;
    RectPosition TooltipDismissButtonPosition;
    Asset<ObjectTemplate> InterstialCompleteModal;

    virtual std::string GetActivityName() const { return EnumName(type); }
    virtual std::string GetTitleText() const { return titleText.empty() ? titleWhenEmpty : titleText; }
    virtual Asset<ObjectTemplate> GetActivityTemplate() const; // the template for its view
    // Whether InterstialCompleteModal has to be shown. If the page's author wants that, it's shown only once
    // per device for this kind of page.
    virtual bool ShouldShowInterstitialComplete() const;

    void Fields(Archive& archive) override;

protected:
    LessonActivityInfo(LessonActivityType kind, std::string title)
        : type(kind), titleWhenEmpty(std::move(title)) {}

    std::string titleText;
    TooltipType tooltipType = TooltipType::None;
    // The texts for the kind of tooltip chosen by the author, each placed at one of these parts of the page.
    std::vector<TooltipInfo> TooltipsAt(const std::vector<std::string>& parts) const;

private:
    LessonActivityType type;
    std::string titleWhenEmpty;
    Asset<ObjectTemplate> activityTemplate;
    bool onlyShowInterstialModalOnce = false;
};

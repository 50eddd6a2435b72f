// SoundSliderView: a word over a handle. Each letter lights up when the handle reaches it, so that the child,
// who draws it along, sounds the word out.
//
//     auto slider = SoundSliderView::Instantiate();
//     slider->SetSoundSliderStyles({.graphemeData = SoundButtonData::ParseWithMarkers("(sh)ip")});
//     page->Add(slider->Top());
#pragma once

#include "app/media/GraphemeView.h"
#include "app/media/SoundSliderData.h"

class Slider;
class TutorialHand;

class SoundSliderView : public UIView {
public:
    using UIView::UIView;
    static Held<SoundSliderView> Instantiate(bool hideOnAwake = false);

    void SetSoundSliderStyles(const SoundSliderData& data);
    // Fills a row of letters.
    static std::vector<Held<GraphemeView>> BuildGraphemes(const std::vector<GraphemeData>& graphemes,
                                                          SoundSliderType type, const Ref<Element>& container,
                                                          bool variableWidth);
    void DisposeGraphemeViews();

    // --- How far the handle is, from 0 to 1 ---

    float Progress() const;
    void SetProgress(float value, bool revealFirstWhenZero = true);
    void SetGraphemeFadesBySliderValue(float value);
    void FadeAllGraphemes();                              // whole words too
    void SetHasTooltip() { dismissTooltipOnMove = true; } // the next move closes it

    // --- States ---

    void SetPreparingToAnimate(bool on) { TopElement->SetClass("sound-slider--preparing-to-animate", on); }
    void SetAnimating(bool on); // the handle is there only meanwhile
    void SetOnlyText(bool on) { TopElement->SetClass("sound-slider--only-text", on); }
    void SetSpellingResult(bool on) { TopElement->SetClass("sound-slider--spelling-result", on); }
    void SetHandleVisible(bool visible);
    void SetInteractable(bool interactable);
    void IgnoreInputOnRootElements(); // touches beside the slider go to what lies below

    // --- Sizes, in points ---

    float Scale() const;
    void SetScale(float scale);
    void SetMargins(float top, float bottom);
    // Makes all as large as the width and the height allow, line by line, and gives each the room that it
    // needs.
    static void FitInto(Vector2 room, const std::vector<Held<SoundSliderView>>& sliders);
    Vector2 ResolvedRootSize() const;
    Vector2 ResolvedFullSize() const;
    // The upper edge of the handle stays where it is, clear of the letters.
    void SetHandleScale(float scale);
    Ref<Element> Handle() const;
    Ref<Element> TooltipAnchor() const { return tooltipAnchor; }
    // The handle's top left corner, for another element that should lie over it.
    Vector2 GetHandlePositionInLocalSpace(const Ref<Element>& newParent) const;

    // --- Movements ---

    void PulseSlowMarkers(const TweenId& tweenId) { PulseMarkers(GraphemeBottomStyle::Slow, tweenId); }
    void PulseFastMarkers(const TweenId& tweenId) { PulseMarkers(GraphemeBottomStyle::Fast, tweenId); }
    void Pulse(const TweenId& tweenId, std::function<void()> onComplete = {});
    void Dim(const TweenId& tweenId) { FadeTo(0.5f, tweenId); }
    void Undim(const TweenId& tweenId) { FadeTo(1, tweenId); }
    bool HasTutorialHand() const { return bool(tutorialHand); }
    void SetTutorialHandScale(float scale);
    void FadeOutTutorialHand(const TweenId& tweenId, double seconds = 0.2);
    void ResetTutorialHand(); // the hand shows again

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    using Row = std::vector<Held<GraphemeView>>;

    void OnSliderValueChanged(float value);
    void SetMouthFor(const GraphemeData& letter);
    float CalculateFullSliderWidth() const;
    void PulseMarkers(GraphemeBottomStyle style, const TweenId& tweenId);
    void FadeTo(float opacity, const TweenId& tweenId);

    Ref<Element> rootContainer, graphemeContainer, prependGraphemeContainer, appendGraphemeContainer;
    Ref<Element> extraHandleHitbox, tooltipAnchor;
    Ref<Slider> slider;
    Row graphemeViews, prependGraphemeViews, appendGraphemeViews;
    Held<TutorialHand> tutorialHand;
    std::optional<float> originalHandleHeight, originalHandleMarginTop;
    bool fadeLetters = false;
    bool dismissTooltipOnMove = false;
};

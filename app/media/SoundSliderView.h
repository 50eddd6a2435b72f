// SoundSliderView: a word above a handle. Letters light up as the handle reaches them, so that the child can
// sound out the word while pushing it along.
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

    void SetSoundSliderStyles(const SoundSliderData& data); // replaces the letters
    using Row = std::vector<Held<GraphemeView>>;
    // Adds letters to a container, and returns their views.
    static Row BuildGraphemes(const std::vector<GraphemeData>& graphemes, SoundSliderType type,
                              const Ref<Element>& container, bool variableWidth);
    void DisposeGraphemeViews();

    // --- Handle position, from 0 to 1 ---

    float Progress() const;
    // Moves the handle, which lights up the letters it has reached. At 0, revealFirstWhenZero = false fades
    // all letters, even on sliders that otherwise keep them lit.
    void SetProgress(float value, bool revealFirstWhenZero = true);
    void SetGraphemeFadesBySliderValue(float value);      // lights up letters without moving the handle
    void FadeAllGraphemes();                              // even if letters don't fade in with the handle
    void SetHasTooltip() { dismissTooltipOnMove = true; } // the next movement closes the tooltip

    // --- States ---

    // SetPreparingToAnimate and SetSpellingResult set style classes that have no styles so far.
    void SetPreparingToAnimate(bool on) { TopElement->SetClass("sound-slider--preparing-to-animate", on); }
    void SetAnimating(bool on); // also shows or hides the handle
    // Hides the handle and the bar it moves on.
    void SetOnlyText(bool on) { TopElement->SetClass("sound-slider--only-text", on); }
    void SetSpellingResult(bool on) { TopElement->SetClass("sound-slider--spelling-result", on); }
    void SetHandleVisible(bool on);
    void SetInteractable(bool on);
    void IgnoreInputOnRootElements(); // lets touches next to the slider through

    // --- Sizes, in points ---

    float Scale() const;
    void SetScale(float scale);
    void SetVerticalMargins(float top, float bottom);
    // Makes the sliders as large as the space allows, over several lines if needed, and sets their margins.
    static void FitInto(Vector2 space, const std::vector<Held<SoundSliderView>>& sliders);
    Vector2 ResolvedRootSize() const; // without its margins, and before scaling
    Vector2 ResolvedFullSize() const; // the space it takes up on the page
    // The top edge of the handle doesn't move, so it never covers the letters.
    void SetHandleScale(float scale);
    Ref<Element> Handle() const;
    Ref<Element> TooltipAnchor() const { return tooltipAnchor; }
    // The handle's top left corner, for placing another element on top of it.
    Vector2 GetHandlePositionInLocalSpace(const Ref<Element>& newParent) const;

    // --- Animations ---

    void PulseSlowMarkers(const TweenId& tweenId) { PulseMarkers(GraphemeBottomStyle::Slow, tweenId); }
    void PulseFastMarkers(const TweenId& tweenId) { PulseMarkers(GraphemeBottomStyle::Fast, tweenId); }
    void Pulse(const TweenId& tweenId, std::function<void()> onComplete = {});
    void Dim(const TweenId& tweenId) { FadeTo(0.5f, tweenId); }
    void Undim(const TweenId& tweenId) { FadeTo(1, tweenId); }
    bool HasTutorialHand() const { return bool(tutorialHand); }
    void SetTutorialHandScale(float scale);
    void FadeOutTutorialHand(const TweenId& tweenId, double seconds = 0.2);
    void ResetTutorialHand(); // makes the hand visible again

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void OnSliderValueChanged(float value);
    void AddTutorialHand();
    void SetMouthFor(const GraphemeData& letter);
    float CalculateFullSliderWidth() const;
    void PulseMarkers(GraphemeBottomStyle style, const TweenId& tweenId);
    void FadeTo(float opacity, const TweenId& tweenId);

    Ref<Element> rootContainer, graphemeContainer;
    Ref<Element> prependGraphemeContainer, appendGraphemeContainer; // for text that the handle doesn't reach
    Ref<Element> extraHandleHitbox, tooltipAnchor;
    Ref<Slider> slider;
    Row graphemeViews, prependGraphemeViews, appendGraphemeViews;
    Held<TutorialHand> tutorialHand;
    std::optional<float> originalHandleHeight, originalHandleMarginTop;
    bool fadeLetters = false;
    bool dismissTooltipOnMove = false;
};

// GraphemeView: a letter or letter group on a page, with the mark above it and the marker below it.
//
//     letter = GraphemeView::AddTo(row, {.letter = "sh", .topStyle = GraphemeTopStyle::Digraph},
//                                  GraphemeTextSize::Large);
#pragma once

#include "app/media/GraphemeData.h"
#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class Label;

class GraphemeView : public UIView {
public:
    using UIView::UIView;
    static Held<GraphemeView> Instantiate(bool hideOnAwake = false);
    // You only need to keep the view if you want to change the letter later.
    static Held<GraphemeView> AddTo(const Ref<Element>& container, const GraphemeData& grapheme,
                                    GraphemeTextSize size);

    // If the grapheme has no letter, logs an error and leaves the view as it is.
    void SetGraphemeStyles(const GraphemeData& grapheme);
    const GraphemeData& Data() const { return data; }
    void SetGraphemeSize(GraphemeTextSize size); // only call this once, and not after AddTo
    void SetMonoSpace();                         // uses the same width for all letters

    void SetPartiallyFaded(bool faded);
    bool IsFaded() const { return isFaded; }
    void SetScale(float scale);
    float Scale() const;
    void ResetFadeAndScale(); // restores the scale from the first call
    float Width() const;      // 0 until it has been laid out

    void IgnoreInputOnRootElements(); // lets touches through to whatever is below
    void PulseMarker(const TweenId& tweenId);

protected:
    void SetVisualElements() override;

private:
    void SetApostropheVisible(bool on);
    void UpdateStyleClasses();

    GraphemeData data;
    Ref<Label> label;
    Ref<Label> widthLabel; // invisible; reserves the width of the bold letter
    Ref<Element> marker, apostrophe;
    std::vector<std::string> styleClasses; // for the current grapheme
    bool isFaded = false;
    std::optional<float> initialScale;
};

// GraphemeView: one letter or letter group on a page, with the mark above it and the marker below.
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
    // What is only shown needs nobody who holds the view.
    static Held<GraphemeView> AddTo(const Ref<Element>& container, const GraphemeData& grapheme,
                                    GraphemeTextSize size);

    // A grapheme without a letter is logged, and the view looks as before.
    void SetGraphemeStyles(const GraphemeData& grapheme);
    const GraphemeData& Data() const { return data; }
    void SetGraphemeSize(GraphemeTextSize size); // once
    void SetMonoSpace();                         // as wide as all others

    void SetPartiallyFaded(bool faded);
    bool IsFaded() const { return isFaded; }
    void SetScale(float scale);
    float Scale() const;
    void ResetFadeAndScale(); // to the scale at the first call
    float Width() const;      // 0 before it is laid out

    void IgnoreInputOnRootElements(); // touches go to what lies below
    void PulseMarker(const TweenId& tweenId);

protected:
    void SetVisualElements() override;

private:
    GraphemeData data;
    Ref<Label> room, label;
    Ref<Element> marker, apostrophe;
    std::vector<std::string> looks; // style classes that go with the grapheme
    bool isFaded = false;
    std::optional<float> initialScale;
};

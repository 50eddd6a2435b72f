// FakeVideoPlayerLetterSegment: large letters. With emphasis they grow as one, and are at their largest while
// they are heard.
#pragma once

#include "app/media/FakeVideoPlayerSegmentView.h"
#include "app/media/GraphemeView.h"

class FakeVideoPlayerLetterSegment : public FakeVideoPlayerSegmentView {
public:
    FakeVideoPlayerLetterSegment(Held<Element> topElement, bool emphasis, bool hideOnAwake)
        : FakeVideoPlayerSegmentView(std::move(topElement), hideOnAwake), hasEmphasis(emphasis) {}
    static Held<FakeVideoPlayerLetterSegment> Instantiate(bool hasEmphasis, bool hideOnAwake = false) {
        return Make<FakeVideoPlayerLetterSegment>(NewElement(), hasEmphasis, hideOnAwake);
    }

    // onStart and onAnimationComplete come once for each letter, with emphasis only.
    void Animate(const Callbacks& callbacks) override;
    float SecondsAroundVoice() const override {
        return hasEmphasis && timing.speaks ? LetterEmphasisTime / 2 : 0;
    }
    void LowerEmphasis() override;
    void Reset() override;

protected:
    void SetGraphemes(const std::vector<GraphemeData>& graphemes) override;

private:
    static constexpr float LetterEmphasisTime = 1.1f; // up and down
    static constexpr float LetterEmphasisScale = 1.25f;

    std::vector<Held<GraphemeView>> letterLabels;
    const bool hasEmphasis;
};

// FakeVideoPlayerLetterSegment: large letters on a slide. With emphasis, they grow together and are largest
// while their sound plays.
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

    // With emphasis, onStart and onAnimationComplete are called once for each letter, so they have to
    // tolerate several calls. Without emphasis, they aren't called.
    void Animate(const Callbacks& callbacks) override;
    float SecondsOnEachSideOfVoice() const override {
        return hasEmphasis && timing.speaks ? LetterEmphasisTime / 2 : 0;
    }
    void LowerEmphasis() override;
    void Reset() override;

protected:
    void SetGraphemes(const std::vector<GraphemeData>& graphemes) override;

private:
    void AnimateEmphasis(const Callbacks& callbacks);

    static constexpr float LetterEmphasisTime = 1.1f; // growing and shrinking
    static constexpr float LetterEmphasisScale = 1.25f;

    std::vector<Held<GraphemeView>> letterLabels;
    const bool hasEmphasis;
};

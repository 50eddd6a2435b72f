// BookPageAnimator: turns a page. Two sheets lie on top of the open pages: the page being uncovered stays
// still, and the back of the turning page swings over from the other side. They cross at the fold, and each
// is drawn only on its own side of it. BookPageRenderTextureManager draws what's on the pages.
//
// Everything here describes turning forward; turning back is the mirror image.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class BookPageAnimator : public Script {
public:
    void SetupSizes();            // makes the open book fill the screen
    void Animate(bool backwards); // raises BookEvents::PageTurnAnimationComplete at the end
    void FinishAtOnce() { turn.Complete(); }
    bool IsAnimating() const { return isAnimating; }

    void ShowBookPages() { pageRenderersRoot->SetActive(true); }
    void HideBookPages() { pageRenderersRoot->SetActive(false); }

    // The position of the lower end of the turning sheet's inner edge, and the sheet's rotation.
    struct Pose {
        Vector3 position;
        float rotation = 0;
    };
    // Animate moves the turning sheet through these poses, in this order. `invert` mirrors a pose, for
    // turning back.
    Pose GetStartPos(bool invert) const;
    Pose GetMidPosOne(bool invert) const;
    Pose GetMidPosTwo(bool invert) const;
    Pose GetEndPos() const { return {{0, -HalfPageHeight(), 0}}; }
    static Vector3 GetInverseAnimationPosition(Vector3 position) {
        return {-position.x, position.y, position.z};
    }
    static float GetInverseAnimationRotation(float rotation) { return -rotation; }
    void MoveToStartPos(bool invert) { MoveTo(GetStartPos(invert), invert); }
    void MoveToMidPosOne(bool invert) { MoveTo(GetMidPosOne(invert), invert); }
    void MoveToMidPosTwo(bool invert) { MoveTo(GetMidPosTwo(invert), invert); }
    void MoveToEndPos() { MoveTo(GetEndPos(), false); }

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void LateFrame() override;

    float HalfPageWidth() const { return animationRendererRight->GetObject()->localScale.x / 2; }
    float HalfPageHeight() const { return animationRendererRight->GetObject()->localScale.y / 2; }
    Vector3 CenterAndPivotPosition(Vector3 position, float rotation) const;
    Pose MakePose(Vector3 position, float rotation, bool invert) const;
    const Ref<Object>& TurningRoot(bool backwards) const {
        return backwards ? animationRootRight : animationRootLeft;
    }
    void MoveTo(const Pose& pose, bool backwards);
    void ShowTurningSheets(bool visible);
    void FinishPageTurnAnimation();

    Ref<Camera> camera;
    Ref<Object> pageRenderersRoot, animationRootRight, animationRootLeft;
    Ref<SpriteRenderer> bgRendererRight, bgRendererLeft;               // the open pages
    Ref<SpriteRenderer> animationRendererRight, animationRendererLeft; // the sheets on top of them
    bool isAnimating = false;
    Tween turn;
};

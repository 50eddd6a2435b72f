// BlobShadow: the shadow of a jumping character. It stays on the ground, and fades as its owner rises.
#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Script.h"

class BlobShadow : public Script {
public:
    void Init(Ref<Object> owner); // hides the shadow until it's attached or detached
    void SetSortingLayer(int layerOrder, SortingLayer layer);
    // A shadow that stays on the ground reappears by itself once its owner rises.
    void HideShadow() { shadowObj->SetActive(false); }
    void UnHideShadow() { shadowObj->SetActive(true); }

    // From now on, the shadow stays on the ground, which is at this height.
    void SetToGround(float height);
    void DetachShadow() { SetToGround(shadowObj->Position().y); } // the ground is where the shadow is now
    // From now on, the shadow moves along with its owner again, at their original distance.
    void AttachShadow();
    void AttachShadow2d(); // the same, but without a BoxCollider on the owner, the shadow keeps its position
    void KillShadow();     // hides the shadow until the next AttachShadow

    void Fields(Archive& archive) override;

private:
    // A shadow on the ground is hidden while its owner is less than this far above it.
    static constexpr float VisibleHeight = 0.5f;
    static constexpr int OrderInBackground = 12;

    void Frame() override;
    void SetStrength(float strength);

    Ref<Object> shadowObj, shadowOwner;
    float maxShadowDistance = 10;
    Vector3 defaultPosition;
    float groundY = 0;
    bool isActive = false;  // true from Init or AttachShadow until KillShadow, even while hidden
    bool isAttached = true; // true if the shadow moves along with its owner, and doesn't stay on the ground
};

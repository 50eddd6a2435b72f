// BlobShadow: the shadow of somebody who jumps. It stays on the ground, and fades as its owner rises.
#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Script.h"

class BlobShadow : public Script {
public:
    void Init(Ref<Object> owner);
    void SetSortingLayer(int layerOrder, SortingLayer layer);
    void HideShadow() { shadowObj->SetActive(false); }
    void UnHideShadow() { shadowObj->SetActive(true); }

    void DetachShadow() { SetToGround(shadowObj->Position().y); } // where it is now, from then on
    void SetToGround(float height);
    void AttachShadow();   // below its owner again
    void AttachShadow2d(); // the same; without a BoxCollider on the owner it stays at its height
    void KillShadow();

    void Fields(Archive& archive) override;

private:
    static constexpr float VisibleHeight = 0.5f; // below it the owner hides its shadow

    void Frame() override;
    void SetStrength(float strength);

    Ref<Object> shadowObj, shadowOwner;
    float maxShadowDistance = 10;
    Vector3 defaultPosition;
    float ground = 0; // its height
    bool isActive = false, isAttached = true;
};

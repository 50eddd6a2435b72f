// BlobShadow: the shadow of a jumping character. It stays on the ground, and fades as its owner rises.
#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Script.h"

class BlobShadow : public Script {
public:
    void Init(Ref<Object> owner);
    void SetSortingLayer(int layerOrder, SortingLayer layer);
    void HideShadow() { shadowObj->SetActive(false); }
    void UnHideShadow() { shadowObj->SetActive(true); }

    void DetachShadow() { SetToGround(shadowObj->Position().y); } // stays at its current height
    void SetToGround(float height);
    void AttachShadow();   // below its owner again
    void AttachShadow2d(); // the same, but stays where it is if the owner has no BoxCollider
    void KillShadow();

    void Fields(Archive& archive) override;

private:
    static constexpr float VisibleHeight = 0.5f; // hidden while its owner is less than this above the ground

    void Frame() override;
    void SetStrength(float strength);

    Ref<Object> shadowObj, shadowOwner;
    float maxShadowDistance = 10;
    Vector3 defaultPosition;
    float groundY = 0;
    bool isActive = false, isAttached = true;
};

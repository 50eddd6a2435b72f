#include "app/game_kit/BlobShadow.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/physics/Collider.h"

COMPONENT(BlobShadow)

void BlobShadow::Fields(Archive& archive) { EACH_FIELD(archive, shadowObj, maxShadowDistance); }

void BlobShadow::Init(Ref<Object> owner) {
    defaultPosition = {shadowObj->localPosition.x, shadowObj->localPosition.y, 0};
    shadowOwner = owner;
    if (!shadowOwner) return;
    SetSortingLayer(OrderInBackground, SortingLayer::Background);
    isAttached = true;
    isActive = true;
    HideShadow();
}

void BlobShadow::SetSortingLayer(int layerOrder, SortingLayer layer) {
    auto canvas = shadowObj->Get<Canvas>();
    if (!canvas) return;
    canvas->hasOwnOrder = true;
    canvas->sortingLayer = layer;
    canvas->order = layerOrder;
}

void BlobShadow::SetToGround(float height) {
    isAttached = false;
    groundY = height;
}

void BlobShadow::AttachShadow() {
    isActive = true;
    isAttached = true;
    shadowObj->SetActive(true);
    shadowObj->localPosition = defaultPosition;
    SetStrength(1);
}

void BlobShadow::SetStrength(float strength) {
    if (auto group = shadowObj->Get<CanvasGroup>()) group->alpha = strength;
}

void BlobShadow::AttachShadow2d() {
    const Vector3 previousPosition = shadowObj->Position();
    AttachShadow();
    const bool hasBox = shadowOwner && shadowOwner->Get<BoxCollider>();
    if (!hasBox) shadowObj->SetPosition(previousPosition);
}

void BlobShadow::KillShadow() {
    isActive = false;
    HideShadow();
}

void BlobShadow::Frame() {
    if (!isActive || isAttached || !shadowOwner) return;
    const Vector3 ownerPosition = shadowOwner->Position();
    const float height = ownerPosition.y - groundY;
    SetStrength(1 - std::abs(height) / maxShadowDistance);
    shadowObj->SetPosition({ownerPosition.x, groundY, ownerPosition.z});
    shadowObj->SetActive(height > VisibleHeight);
}

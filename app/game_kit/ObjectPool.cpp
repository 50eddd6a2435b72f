#include "app/game_kit/ObjectPool.h"

#include "engine/draw/ParticleSystem.h"
#include "engine/physics/Body.h"

COMPONENT(ObjectPool)
COMPONENT(ObjectPoolManager)

void ObjectPool::OnSpawn(Vector3 position, float rotation, float newLifeTime) {
    if (newLifeTime != ObjectPoolManager::OwnLifeTime) LifeTime = newLifeTime;
    GetObject()->SetPosition(position);
    GetObject()->SetRotation(rotation);
    GetObject()->localScale = restScale;
    if (auto body = GetObject()->Get<Body>()) {
        body->velocity = {};
        body->spin = 0;
    }
    Active = true;
    GetObject()->SetActive(true);
    if (auto particles = GetObject()->Get<ParticleSystem>()) particles->Play();
    if (LifeTime > 0) Destroying(LifeTime); // returns the object to the pool after that time
}

// Hiding the object also ends a Destroying(seconds) that is still pending.
void ObjectPool::Destroying() {
    Active = false;
    GetObject()->SetActive(false);
}

void ObjectPool::Destroying(float seconds) {
    After(seconds, [this] { Destroying(); });
}

Ref<Object> ObjectPoolManager::Instantiate(const Asset<ObjectTemplate>& objectTemplate, Vector3 position,
                                           float rotation, float lifeTime) {
    // Despite its name, usedObject also contains free objects.
    for (auto& pooled : usedObject) {
        const bool isReusable = pooled && !pooled->Active && pooled->madeFrom == objectTemplate;
        if (!isReusable) continue;
        pooled->OnSpawn(position, rotation, lifeTime);
        return pooled->GetObject();
    }
    auto newObject = objectTemplate->Instantiate(position, rotation);
    if (auto pooled = newObject->Get<ObjectPool>()) {
        pooled->madeFrom = objectTemplate;
        pooled->OnSpawn(position, rotation, lifeTime);
        usedObject.push_back(pooled);
    }
    return newObject;
}

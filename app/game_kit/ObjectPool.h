// ObjectPool: takes an object back when its time is up, so that the next one of its kind doesn't have to be
// created.
//
//     auto letter = ObjectPoolManager::I()->Instantiate(letterTemplate, place, 0);
//     letter->Get<ObjectPool>()->Destroying(2); // returned in two seconds
#pragma once

#include "app/base/Singleton.h"
#include "engine/scene/ObjectTemplate.h"

// Belongs on every template whose objects are reused.
class ObjectPool : public Script {
public:
    bool Active = false; // from when it's spawned until it's returned
    float LifeTime = 0;  // in seconds; 0 means until somebody returns it

    void OnSpawn(Vector3 position, float rotation, float lifeTime);
    void Destroying();              // returns it at once
    void Destroying(float seconds); // after a delay, unless it's returned earlier

    void Fields(Archive& archive) override { archive("lifeTime", LifeTime); }

private:
    friend class ObjectPoolManager;
    void Created() override { restScale = GetObject()->localScale; }

    Asset<ObjectTemplate> madeFrom;
    Vector3 restScale;
};

// Creates the objects that a scene reuses.
class ObjectPoolManager : public Singleton<ObjectPoolManager> {
public:
    static constexpr float OwnLifeTime = -1; // leaves the object's LifeTime as it is

    Ref<Object> Instantiate(const Asset<ObjectTemplate>& objectTemplate, Vector3 position, float rotation,
                            float lifeTime = OwnLifeTime);
    void ClearPool() { usedObject.clear(); } // the objects stay, but are never reused

private:
    std::vector<Ref<ObjectPool>> usedObject;
};

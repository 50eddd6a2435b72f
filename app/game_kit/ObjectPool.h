// ObjectPool: makes its object reusable. When the object's time is up, it's hidden until ObjectPoolManager
// needs another one from the same template.
//
//     auto letter = ObjectPoolManager::I()->Instantiate(letterTemplate, place, 0);
//     letter->Get<ObjectPool>()->Destroying(2); // returned in two seconds
#pragma once

#include "app/base/Singleton.h"
#include "engine/scene/ObjectTemplate.h"

// Despite its name, stands for a single object. Belongs on every template whose objects are reused.
class ObjectPool : public Script {
public:
    bool Active = false; // false while the object is free to be reused
    float LifeTime = 0;  // in seconds; 0 if the object stays until somebody returns it

    void OnSpawn(Vector3 position, float rotation, float newLifeTime);
    void Destroying();              // returns the object at once
    void Destroying(float seconds); // returns the object after a delay, unless it's returned earlier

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
    static constexpr float OwnLifeTime = -1; // keeps the object's LifeTime, even one from an earlier call

    Ref<Object> Instantiate(const Asset<ObjectTemplate>& objectTemplate, Vector3 position, float rotation,
                            float lifeTime = OwnLifeTime);
    void ClearPool() { usedObject.clear(); } // the objects stay, but are never reused

private:
    std::vector<Ref<ObjectPool>> usedObject; // all objects to reuse, including those that are active now
};

// ObjectPool: takes an object back when its time is over, so that the next one of its kind costs nothing.
//
//     auto letter = ObjectPoolManager::I()->Instantiate(letterTemplate, place, 0);
//     letter->Get<ObjectPool>()->Destroying(2); // back in two seconds
#pragma once

#include "app/base/Singleton.h"
#include "engine/scene/ObjectTemplate.h"

// On every template whose objects are used again.
class ObjectPool : public Script {
public:
    bool Active = false; // from its spawn until it is taken back
    float LifeTime = 0;  // in seconds; 0: until somebody gives it back

    void OnSpawn(Vector3 position, float rotation, float lifeTime);
    void Destroying();              // gives it back at once
    void Destroying(float seconds); // after a time, unless it is given back before

    void Fields(Archive& archive) override { archive("lifeTime", LifeTime); }

private:
    friend class ObjectPoolManager;
    void Created() override { restScale = GetObject()->localScale; }

    Asset<ObjectTemplate> madeFrom;
    Vector3 restScale;
};

// Makes the objects of a scene that are used again.
class ObjectPoolManager : public Singleton<ObjectPoolManager> {
public:
    static constexpr float OwnLifeTime = -1;

    Ref<Object> Instantiate(const Asset<ObjectTemplate>& objectTemplate, Vector3 position, float rotation,
                            float lifeTime = OwnLifeTime);
    void ClearPool() { usedObject.clear(); } // the objects stay, and are never used again

private:
    std::vector<Ref<ObjectPool>> usedObject;
};

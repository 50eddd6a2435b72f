// Singleton: a manager that lives in a scene and is reached from everywhere: `LessonDataManager::I()->...`.
// The first one is the instance; later copies, such as those of the next scene, destroy themselves.
#pragma once

#include "engine/scene/Script.h"

template <class T> class Singleton : public Script {
public:
    static Ref<T> I() { return instance; }
    static bool HasCurrentInstance() { return bool(instance); }
    bool IsCurrentInstance() const { return instance == this; }

    bool keepAcrossScenes = false; // for root objects
    void Fields(Archive& archive) override { EACH_FIELD(archive, keepAcrossScenes); }

protected:
    // Begin with Singleton::Created().
    void Created() override {
        if (instance && !IsCurrentInstance()) return GetObject()->Destroy();
        instance = static_cast<T*>(this);
        if (keepAcrossScenes && !GetObject()->Parent()) GetObject()->SurviveLoads();
    }

private:
    static inline Ref<T> instance;
};

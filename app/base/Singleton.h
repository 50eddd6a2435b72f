// Singleton: a manager that lives in a scene and is accessible from anywhere: `LessonDataManager::I()->...`.
// The first one becomes the instance; later copies, such as the next scene's, destroy themselves.
#pragma once

#include "engine/scene/Script.h"

template <class T> class Singleton : public Script {
public:
    static Ref<T> I() { return instance; }
    static bool HasCurrentInstance() { return bool(instance); }
    bool IsCurrentInstance() const { return instance == this; }

    bool keepAcrossScenes = false; // only works for root objects
    void Fields(Archive& archive) override { EACH_FIELD(archive, keepAcrossScenes); }

protected:
    // Overrides must call Singleton::Created() first. It destroys any surplus copy, whose IsCurrentInstance()
    // stays false.
    void Created() override {
        if (instance && !IsCurrentInstance()) return GetObject()->Destroy();
        instance = static_cast<T*>(this);
        if (keepAcrossScenes && !GetObject()->Parent()) GetObject()->SurviveLoads();
    }

private:
    static inline Ref<T> instance;
};

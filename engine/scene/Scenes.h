// Scenes: the trees of objects that the app shows, read from Scenes/NAME.xml.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Task.h"
#include "engine/scene/ObjectTemplate.h"

class Scene {
public:
    std::string name;
    int index = -1; // its number in the app's list, or -1
    std::vector<Ref<Object>> Roots() const;

private:
    friend class Object;
    friend class Scenes;
    std::vector<Held<Object>> roots;
};

// A scene that's being loaded. It appears at the end of a frame and automatically becomes the active one.
class SceneLoad {
public:
    float Progress() const { return state->progress; }
    bool IsDone() const { return state->done.IsOver(); }
    // While held back, neither this scene nor any scene requested after it appears.
    void HoldBack(bool on = true) const { state->isHeldBack = on; }
    // Waits for the load and returns whether it succeeded, even if the waiting task's own scene is gone by
    // then.
    Task<bool> Done() const { return state->done.Result(); }

    struct State {
        std::string name;
        bool keepsOthers = false;
        float progress = 0;
        bool isHeldBack = false;
        Promise<bool> done;
    };

private:
    friend class Scenes;
    std::shared_ptr<State> state = std::make_shared<State>();
};

class Scenes {
public:
    // Sets the names of the app's scenes, in the order of their numbers.
    static void SetList(std::vector<std::string> names);
    static int Count();

    enum class Mode { Replace, Add };
    static SceneLoad Load(const std::string& name, Mode mode = Mode::Replace);
    static SceneLoad Load(int index, Mode mode = Mode::Replace);

    // The scene that new objects without a parent join. Between two scenes, it's an unnamed one.
    static Scene* Active();
    static int ActiveIndex();
    static std::vector<Scene*> Loaded();
    static inline Event<const Scene&> SceneLoaded;
    static inline Event<const std::string&> LoadFailed; // the name of a scene that can't be read

    // Searches the objects of all scenes.
    template <class T> static Ref<T> Find(Object::Among among = Object::Among::Active) {
        for (auto& root : AllRoots())
            if (Ref<T> found = root->GetBelow<T>(among)) return found;
        return {};
    }
    template <class T> static std::vector<Ref<T>> FindAll(Object::Among among = Object::Among::Active) {
        std::vector<Ref<T>> all;
        for (auto& root : AllRoots())
            for (auto& found : root->GetAllBelow<T>(among)) all.push_back(found);
        return all;
    }
    // Both only find active objects.
    static Ref<Object> FindObject(std::string_view name);
    static std::vector<Ref<Object>> WithTag(std::string_view tag);

    // Called by the main loop.
    static void FinishLoads();
    static void Close();

    static std::vector<Ref<Object>> AllRoots();

private:
    static bool Open(const SceneLoad::State& load); // returns whether it succeeded
    static void WakeTogether(const Scene& scene);
    static void UnloadAll();
};

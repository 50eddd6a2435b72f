// Scenes: the trees of objects that make up what is on show, read from Scenes/NAME.xml.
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

// A load that is under way. The scene takes its place, and becomes active by itself, at the end of a frame.
class SceneLoad {
public:
    float Progress() const { return state->progress; }
    bool IsDone() const { return state->done.IsOver(); }
    // While it is held back, the scene doesn't take its place, nor do those that were asked for later.
    void HoldBack(bool on = true) const { state->isHeldBack = on; }
    // Whether the scene is there; also for tasks whose own scene is gone by then.
    Task<bool> Done() const { return state->done.Result(); }

    struct State {
        std::string name;
        bool add = false;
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
    // The names of the app's scenes in the order of their numbers.
    static void SetList(std::vector<std::string> names);
    static int Count();

    enum class Mode { Replace, Add };
    static SceneLoad Load(const std::string& name, Mode mode = Mode::Replace);
    static SceneLoad Load(int index, Mode mode = Mode::Replace);

    // The scene that new objects without a parent join. Between two it is one without a name.
    static Scene* Active();
    static int ActiveIndex();
    static std::vector<Scene*> Loaded();
    static inline Event<const Scene&> SceneLoaded;
    static inline Event<const std::string&> LoadFailed; // the name of a scene that can't be read

    // Among the objects of all scenes.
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
    static Ref<Object> FindObject(std::string_view name); // an active one
    static std::vector<Ref<Object>> WithTag(std::string_view tag);

    // Called by the main loop.
    static void FinishLoads();
    static void Close();

    static std::vector<Ref<Object>> AllRoots();

private:
    static bool Replace(SceneLoad::State& load);
    static void UnloadAll();
};

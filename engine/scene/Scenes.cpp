#include "engine/scene/Scenes.h"

#include "engine/base/Log.h"
#include "engine/scene/Graveyard.h"
#include "engine/scene/ObjectBuilder.h"

#include <algorithm>

namespace {
std::vector<std::string> names;
std::vector<std::unique_ptr<Scene>> loaded;
// Objects in this scene survive every load. Close destroys them, since program exit would be too late.
Scene& surviving = *new Scene;
std::vector<std::shared_ptr<SceneLoad::State>> loads;
constexpr float HeldBackProgress = 0.9f; // the rest is done once the scene may appear
} // namespace

std::vector<Ref<Object>> Scene::Roots() const {
    std::vector<Ref<Object>> alive;
    for (auto& root : roots)
        if (root->IsAlive()) alive.push_back(root);
    return alive;
}

void Object::SurviveLoads() {
    if (parent || scene == &surviving) return;
    Held<Object> self(this);
    std::erase(Siblings(), self);
    scene = &surviving;
    surviving.roots.push_back(self);
}

void Scenes::SetList(std::vector<std::string> list) { names = std::move(list); }

int Scenes::Count() { return int(names.size()); }

static int IndexOf(const std::string& name) {
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? -1 : int(found - names.begin());
}

SceneLoad Scenes::Load(const std::string& name, Mode mode) {
    SceneLoad load;
    load.state->name = name;
    load.state->keepsOthers = mode == Mode::Add;
    loads.push_back(load.state);
    return load;
}

SceneLoad Scenes::Load(int index, Mode mode) {
    const bool isListed = index >= 0 && index < Count();
    if (isListed) return Load(names[size_t(index)], mode);
    // No scene has such a name, so this load fails with a message that says which number was wrong.
    return Load("number " + std::to_string(index), mode);
}

Scene* Scenes::Active() { return loaded.empty() ? &surviving : loaded.back().get(); }

int Scenes::ActiveIndex() { return loaded.empty() ? -1 : loaded.back()->index; }

std::vector<Scene*> Scenes::Loaded() {
    std::vector<Scene*> all;
    for (auto& scene : loaded) all.push_back(scene.get());
    return all;
}

std::vector<Ref<Object>> Scenes::AllRoots() {
    std::vector<Ref<Object>> all = surviving.Roots();
    for (auto& scene : loaded)
        for (auto& root : scene->Roots()) all.push_back(root);
    return all;
}

static void CollectActive(const Ref<Object>& object, const std::function<bool(Object&)>& matches,
                          std::vector<Ref<Object>>& found) {
    if (!object->IsActiveSelf()) return;
    if (matches(*object)) found.push_back(object);
    for (auto& child : object->Children()) CollectActive(child, matches, found);
}

Ref<Object> Scenes::FindObject(std::string_view name) {
    std::vector<Ref<Object>> found;
    for (auto& root : AllRoots())
        CollectActive(root, [&](Object& object) { return object.name == name; }, found);
    return found.empty() ? Ref<Object>() : found.front();
}

std::vector<Ref<Object>> Scenes::WithTag(std::string_view tag) {
    std::vector<Ref<Object>> found;
    for (auto& root : AllRoots())
        CollectActive(root, [&](Object& object) { return object.tag == tag; }, found);
    return found;
}

// Scripts may create objects while they're being destroyed. If that never ends, the last ones are left.
static void DestroyAll(const Scene& scene) {
    for (int round = 0; round < 10 && !scene.Roots().empty(); ++round) {
        for (auto& root : scene.Roots())
            if (root) root->Destroy();
        Graveyard::Empty();
    }
}

void Scenes::UnloadAll() {
    for (auto& scene : loaded) {
        DestroyAll(*scene);
        for (auto& root : scene->Roots()) root->SurviveLoads(); // any that DestroyAll has left
    }
    loaded.clear();
}

static bool MustWait(const std::shared_ptr<SceneLoad::State>& load) {
    // Only code that still has the SceneLoad can release it. Without any, the scene appears anyway.
    const bool canBeReleased = load.use_count() > 1; // `loads` has one itself
    return load->isHeldBack && canBeReleased;
}

// Handles requests in order until one scene has loaded. If its scripts have already requested another, that
// one waits for the next frame.
void Scenes::FinishLoads() {
    while (!loads.empty()) {
        if (MustWait(loads.front())) {
            loads.front()->progress = HeldBackProgress;
            return;
        }
        const std::shared_ptr<SceneLoad::State> load = loads.front();
        loads.erase(loads.begin());
        bool hasLoaded = false;
        Guarded([&] { hasLoaded = Open(*load); });
        load->progress = 1;
        load->done.Complete(hasLoaded);
        if (hasLoaded) return;
        LoadFailed(load->name);
    }
}

bool Scenes::Open(const SceneLoad::State& load) {
    const auto file = Resources::Find("Scenes/" + load.name, ".xml");
    if (!file) {
        Log::Error("There is no scene '{}' to load", load.name);
        return false;
    }
    const auto document = ParseXml(file->Text(), file->path);
    if (!document) return false;
    if (!load.keepsOthers) UnloadAll(); // only now: if the new scene is broken, the old ones stay
    loaded.push_back(std::make_unique<Scene>());
    Scene& scene = *loaded.back();
    scene.name = load.name;
    scene.index = IndexOf(load.name);
    scene.roots = ObjectBuilder::BuildAll(*document, file->path);
    for (auto& root : scene.roots) root->scene = &scene;
    WakeTogether(scene);
    SceneLoaded(scene);
    return true;
}

// Prepares the whole scene before any of its scripts is Created.
void Scenes::WakeTogether(const Scene& scene) {
    std::vector<Held<Component>> components;
    for (auto& root : scene.roots)
        for (auto& component : root->ComponentsInTree(Object::Among::Active)) components.push_back(component);
    Object::Wake(components);
}

void Scenes::Close() {
    UnloadAll();
    DestroyAll(surviving);
    loads.clear();
}

static const StepHook finishLoads(Step::Cleanup, &Scenes::FinishLoads);
static const StepHook closeScenes(Step::Close, &Scenes::Close);

#include "engine/scene/Graveyard.h"

#include "engine/base/MainLoop.h"

static std::vector<Held<Object>> objects;
static std::vector<Held<Component>> components;

static constexpr int BeforeNewScenes = -1;
static const StepHook emptying(Step::Cleanup, &Graveyard::Empty, BeforeNewScenes);

void Graveyard::Bury(Held<Object> object) { objects.push_back(std::move(object)); }
void Graveyard::Bury(Held<Component> component) { components.push_back(std::move(component)); }

void Graveyard::Empty() {
    // A Destroyed callback may destroy more objects, which then have their turn in the next round. If that
    // never ends, the rest go without callbacks.
    static constexpr int RoundsWithCallbacks = 100;
    for (int round = 0; !objects.empty() || !components.empty(); ++round) {
        const bool runsCallbacks = round < RoundsWithCallbacks;
        for (auto& component : std::exchange(components, {})) {
            if (runsCallbacks) component->Finish();
            if (Object* object = component->object.Get()) std::erase(object->components, component);
        }
        for (auto& object : std::exchange(objects, {})) {
            if (runsCallbacks) object->Finish();
            object->Leave();
        }
    }
}

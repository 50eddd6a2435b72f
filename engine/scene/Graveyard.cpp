#include "engine/scene/Graveyard.h"

#include "engine/base/MainLoop.h"

static std::vector<Held<Object>> objects;
static std::vector<Held<Component>> components;

static const StepHook hook(Step::Cleanup, &Graveyard::Empty, -1);

void Graveyard::Bury(Held<Object> object) { objects.push_back(std::move(object)); }
void Graveyard::Bury(Held<Component> component) { components.push_back(std::move(component)); }

void Graveyard::Empty() {
    // These final callbacks may destroy more objects. If that never ends, the rest go without callbacks.
    for (int round = 0; !objects.empty() || !components.empty(); ++round) {
        const bool isTold = round < 100;
        for (auto& component : std::exchange(components, {})) {
            if (isTold) component->Finish();
            if (Object* object = component->object.Get()) std::erase(object->components, component);
        }
        for (auto& object : std::exchange(objects, {})) {
            if (isTold) object->Finish();
            object->Leave();
        }
    }
}

// Component: what gives an object its looks, its sound, its behaviour. Scripts are components too.
#pragma once

#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"
#include "engine/base/Maths.h"

#include <cstdint>

class Archive;
class Object;
class WorldOrder;

class Component : public Kept {
public:
    Ref<Object> GetObject() const { return object; }

    // Switches this component alone on or off, not its object.
    void SetEnabled(bool on);
    bool IsEnabled() const { return enabled; }
    // Switched on, on an object that is active with all its parents.
    bool IsActive() const;

    std::string KindName() const; // its class, as scenes name it

    // Names the fields that a scene or a template can set.
    virtual void Fields(Archive&) {}

protected:
    Component();

    // Before anything in the same scene or template is created, and whenever it becomes active.
    virtual void Prepared() {}
    virtual void Created() {}
    virtual void Enabled() {}
    virtual void Disabled() {}
    // At the end of the frame in which its object was destroyed.
    virtual void Destroyed() {}
    // The component's object has another parent, which took it with its place in the world, or else with its
    // local one.
    virtual void ParentChanged(bool /*keptWorld*/) {}
    // Tells the WorldOrder how its object is drawn, with all below it, as long as it is active.
    virtual void Compose(WorldOrder&) {}
    // Whether nothing of its object is drawn while it is switched off by itself.
    virtual bool HidesWhileOff() const { return false; }

    const uint64_t serial; // rises with each component that is made

private:
    friend class Object;
    friend class ObjectBuilder;
    friend class ObjectCopier;
    friend struct Graveyard;
    friend struct ScriptTurns;
    friend class WorldOrder;
    enum class Stage { New, Created, Enabled, Disabled, Destroyed };

    void Wake(); // Created and Enabled, as far as they are due
    void Sleep();
    void Finish(); // Destroyed, once
    // While they are enabled, scripts have their turns in each frame.
    virtual void BeginTurns() {}
    virtual void EndTurns() {}

    Ref<Object> object;
    bool enabled = true;
    Stage stage = Stage::New;
};

// Makes a class known to scenes and templates under its name: COMPONENT(MapCamera) in its source.
using ComponentKinds = Kinds<Held<Component>>;
#define COMPONENT(Type)                                                                                      \
    static const ComponentKinds component##Type(#Type, []() -> Held<Component> { return Make<Type>(); });

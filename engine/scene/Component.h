// Component: gives an object its looks, its sound or its behavior. Scripts are components too.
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

    // Switches only this component on or off, not its object.
    void SetEnabled(bool on);
    bool IsEnabled() const { return enabled; }
    // Whether it's switched on and its object and all the object's parents are active.
    bool IsActive() const;

    std::string KindName() const; // its class name, as used in scenes

    // Lists the fields that a scene or a template can set.
    virtual void Fields(Archive&) {}

protected:
    Component();

    // Called whenever this becomes active. In a new scene or template, that's before anything is Created, so
    // scripts can already use this in their Created.
    virtual void Prepared() {}
    virtual void Created() {} // once, when its object is first active, even if this is switched off
    virtual void Enabled() {} // whenever this becomes active, after Created
    virtual void Disabled() {}
    // Called at the end of the frame in which its object was destroyed.
    virtual void Destroyed() {}
    // Called when the object has a new parent, having kept either its world transform or its local one.
    virtual void ParentChanged(bool /*keptWorld*/) {}
    // Tells the WorldOrder how to draw the object and everything below it, while the component is active.
    virtual void Compose(WorldOrder&) {}
    // Whether switching off just this component hides its object and everything below it.
    virtual bool HidesWhileOff() const { return false; }

    const uint64_t serial; // increases with each new component

private:
    friend class Object;
    friend class ObjectBuilder;
    friend class ObjectCopier;
    friend struct Graveyard;
    friend struct ScriptTurns;
    friend class WorldOrder;
    enum class Stage { New, Created, Enabled, Disabled, Destroyed };

    bool IsObjectActive() const;
    void Wake(); // calls Created and Enabled if due
    void Sleep();
    void Finish(); // calls Destroyed, once
    // Enabled scripts get a turn every frame.
    virtual void BeginTurns() {}
    virtual void EndTurns() {}

    Ref<Object> object;
    bool enabled = true;
    Stage stage = Stage::New;
};

// Makes a class available by name in scenes and templates: write COMPONENT(MapCamera) in its source file.
using ComponentKinds = Kinds<Held<Component>>;
#define COMPONENT(Type)                                                                                      \
    static const ComponentKinds component##Type(#Type, []() -> Held<Component> { return Make<Type>(); });

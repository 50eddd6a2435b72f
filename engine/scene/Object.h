// Object: a named node in the scene tree, with components that give it its looks and behavior.
//
// Objects are owned by their parents or their scene. Everything else holds a Ref, which becomes null once the
// object is destroyed.
#pragma once

#include "engine/base/Affine.h"
#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

#include <any>
#include <vector>

class Scene;

class Object final : public Kept {
public:
    // Creates a named object under a parent, or as a root of the current scene.
    static Ref<Object> New(std::string name, Ref<Object> parent = {});

    std::string name, tag;
    std::string layer = "Default";

    // The object's transform in its parent. Changes take effect immediately.
    Vector3 localPosition;
    Vector3 localScale{1, 1, 1};
    float LocalRotation() const { return rotation; } // in degrees about z, 0 to 360
    void SetLocalRotation(float degrees) { rotation = WrapAngle(degrees); }

    // The object's transform in the world.
    Vector3 Position() const;
    void SetPosition(Vector3 position);
    float Rotation() const;
    void SetRotation(float degrees);
    Vector3 Scale() const;
    Vector2 Up() const { return ToWorld().down.Normalized(); }
    Affine ToWorld() const; // y is up, so the axis that Affine calls `down` points up here
    Affine ToParent() const;
    Vector2 ToLocal(Vector2 worldPoint) const { return ToWorld().Inverse()(worldPoint); }

    // The tree. With a new parent, the object keeps either its place in the world or its local values.
    enum class Keep { World, Local };
    Ref<Object> Parent() const { return parent; }
    void SetParent(Ref<Object> newParent, Keep keep = Keep::World);
    std::vector<Ref<Object>> Children() const;
    Ref<Object> Child(size_t index) const;
    size_t ChildCount() const { return children.size(); }
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    bool IsSelfOrBelow(const Object& ancestor) const;   // also true for the ancestor itself
    Ref<Object> Find(std::string_view nameBelow) const; // never the object itself

    // Objects below are affected too, but keep their own flags.
    void SetActive(bool on);
    bool IsActiveSelf() const { return active; }
    bool IsActive() const; // it and all its parents are active

    // Turns off the object and everything below it immediately. Every Ref to them is null once this returns.
    // They leave the tree at the end of the frame.
    void Destroy();
    void DestroyAfter(double seconds);
    void DestroyChildren();
    static void Destroy(Component& component);
    // Copies the object as it is now, with everything below it. References between them lead to the copies.
    // Created and Enabled have run on return. Scripts start fresh, with the fields that scenes can set.
    Ref<Object> Copy(Ref<Object> parent = {}) const;
    // Keeps a root object and its children when another scene replaces this one.
    void SurviveLoads();

    // Components, by class or by interface.
    template <class T, class... A> Ref<T> Add(A&&... arguments) {
        Held<T> made = Make<T>(std::forward<A>(arguments)...);
        Attach(made);
        return made;
    }
    template <class T> Ref<T> Get() const {
        Ref<T> found;
        VisitOwn(KeepFirst(found));
        return found;
    }
    // Starts with the object itself.
    template <class T> Ref<T> GetInParents() const {
        for (const Object* object = this; object; object = object->parent.Get())
            if (Ref<T> found = object->Get<T>()) return found;
        return {};
    }
    // Searches the object and everything below it, depth first.
    enum class Among { Active, All };
    template <class T> Ref<T> GetBelow(Among among = Among::Active) const {
        Ref<T> found;
        VisitTree(among, KeepFirst(found));
        return found;
    }
    template <class T> std::vector<Ref<T>> GetAll() const {
        std::vector<Ref<T>> found;
        VisitOwn(KeepAll(found));
        return found;
    }
    template <class T> std::vector<Ref<T>> GetAllBelow(Among among = Among::Active) const {
        std::vector<Ref<T>> found;
        VisitTree(among, KeepAll(found));
        return found;
    }

    // Calls the method with this name on every script that has it, even on disabled scripts, as long as their
    // object is active. If a required message reaches no such script, logs an error.
    enum class Reach { Self, Below, Ancestors }; // the last two include the object itself
    void Send(const std::string& message, const std::any& argument = {}, Reach reach = Reach::Self,
              bool required = false);

private:
    friend class Scenes;
    friend class ObjectBuilder;
    friend class ObjectTemplate;
    friend class ObjectCopier;
    friend struct Graveyard;
    friend class WorldOrder;
    template <class T> friend class Held;
    Object() = default;

    // Called for each component. Returning true ends the visit, which then returns true as well.
    using Visitor = std::function<bool(Component&)>;
    bool VisitOwn(const Visitor& visitor) const;
    bool VisitTree(Among among, const Visitor& visitor) const; // the object and everything below it
    // Makes a visitor that puts the first T in `found` and then ends the visit by returning true.
    template <class T> static Visitor KeepFirst(Ref<T>& found) {
        return [&found](Component& component) {
            T* match = dynamic_cast<T*>(&component);
            if (!match) return false;
            found = Ref<T>(match, component); // T may be an interface, so the component says if it's alive
            return true;
        };
    }
    // Makes a visitor that adds every T to `found`.
    template <class T> static Visitor KeepAll(std::vector<Ref<T>>& found) {
        return [&found](Component& component) {
            if (T* match = dynamic_cast<T*>(&component)) found.emplace_back(match, component);
            return false;
        };
    }

    void SetScale(Vector3 scale); // in the world
    void Attach(Held<Component> component);
    std::vector<Held<Object>>& Siblings() const;
    void Wake(); // call this when the object, with everything below it, has just become active
    static void Wake(const std::vector<Held<Component>>& woken);
    void Sleep();
    void EndWithChildren();
    void Finish();                           // calls Destroyed on all components of the object and below it
    void Join(const Ref<Object>& newParent); // joins the active scene if null
    void Leave();
    // Returns a list, for running callbacks: they may change the tree, which VisitTree couldn't handle.
    std::vector<Held<Component>> ComponentsInTree(Among among) const;

    Ref<Object> parent;
    Scene* scene = nullptr; // only set for a root
    std::vector<Held<Object>> children;
    std::vector<Held<Component>> components;
    float rotation = 0;
    bool active = true;
};

// Refers to an object in the same document by name, such as "#Main Camera", or to a component on it.
template <class T> struct Field<Ref<T>> {
    static void Visit(Archive& archive, Ref<T>& ref) {
        if (archive.IsReading())
            Read(archive, ref);
        else
            Write(archive, ref);
    }

private:
    static void Write(Archive& archive, const Ref<T>& ref) {
        std::string name;
        if (ref) name = archive.NameOf(&ObjectOf(*ref));
        archive.Value(name);
    }
    static void Read(Archive& archive, Ref<T>& ref) {
        std::string name;
        archive.Value(name);
        if (name.empty()) return;
        // Scenes and templates write "#Main Camera". When an object is copied, the name comes from NameOf,
        // without the "#".
        const std::string nameAlone = name.starts_with('#') ? name.substr(1) : name;
        Object* object = dynamic_cast<Object*>(archive.Find(nameAlone));
        if (!object) return; // Find has reported that
        if constexpr (std::is_same_v<T, Object>) {
            ref = object;
        } else {
            ref = object->Get<T>();
            if (!ref) archive.Report("'" + name + "' has no " + std::string(TypeName<T>()));
        }
    }
    static Object& ObjectOf(T& target) {
        if constexpr (std::is_same_v<T, Object>)
            return target;
        else
            return *dynamic_cast<Component&>(target).GetObject();
    }
};

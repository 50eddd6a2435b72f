// Object: a named place in the tree of the scene, with components that give it looks and behaviour.
//
// Objects belong to their parents or to their scene; everybody else has a Ref, which reads as none once the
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
    // A new one with a name, under a parent or as a root of the current scene.
    static Ref<Object> New(std::string name, Ref<Object> parent = {});

    std::string name, tag;
    std::string layer = "Default";

    // The object's place in its parent. A change is visible to the next line.
    Vector3 localPosition;
    Vector3 localScale{1, 1, 1};
    float LocalRotation() const { return rotation; } // in degrees about z, 0 to 360
    void SetLocalRotation(float degrees) { rotation = WrapAngle(degrees); }

    // The object's place in the world.
    Vector3 Position() const;
    void SetPosition(Vector3 position);
    float Rotation() const;
    void SetRotation(float degrees);
    Vector3 Scale() const;
    Vector2 Up() const { return ToWorld().down.Normalized(); }
    Affine ToWorld() const; // y upwards: the axis that Affine calls down points up here
    Affine ToParent() const;
    Vector2 ToLocal(Vector2 worldPoint) const { return ToWorld().Inverse()(worldPoint); }

    // The tree. A new parent takes it with its place in the world, or with its local values kept.
    enum class Keep { World, Local };
    Ref<Object> Parent() const { return parent; }
    void SetParent(Ref<Object> newParent, Keep keep = Keep::World);
    std::vector<Ref<Object>> Children() const;
    Ref<Object> Child(size_t index) const;
    size_t ChildCount() const { return children.size(); }
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    bool IsBelow(const Object& ancestor) const; // or the ancestor itself
    Ref<Object> Find(std::string_view nameBelow) const;

    // Switches itself and all below it, whose own flags stay.
    void SetActive(bool on);
    bool IsActiveSelf() const { return active; }
    bool IsActive() const; // with all its parents

    // Switched off at once, with all below it: every Ref reads as none before the next line. It leaves the
    // tree at the end of the frame.
    void Destroy();
    void DestroyAfter(double seconds);
    void DestroyChildren();
    static void Destroy(Component& component);
    // Another one as it is now, with all below it. What refers to one of them there refers to its copy here.
    // Created and Enabled have run when this returns. Scripts begin anew with the fields that scenes can set.
    Ref<Object> Copy(Ref<Object> parent = {}) const;
    // Keeps a root object, with its children, when another scene takes the place of this one.
    void SurviveLoads();

    // Components, by class or by interface.
    template <class T, class... A> Ref<T> Add(A&&... arguments) {
        Held<T> made = Make<T>(std::forward<A>(arguments)...);
        Attach(made);
        return made;
    }
    template <class T> Ref<T> Get() const {
        return First<T>([&](auto see) { VisitOwn(see); });
    }
    template <class T> Ref<T> GetInParents() const {
        return First<T>([&](auto see) {
            for (const Object* at = this; at; at = at->parent.Get())
                if (at->VisitOwn(see)) return;
        });
    }
    // Below it, itself included, depth first.
    enum class Among { Active, All };
    template <class T> Ref<T> GetBelow(Among among = Among::Active) const {
        return First<T>([&](auto see) { VisitBelow(among, see); });
    }
    template <class T> std::vector<Ref<T>> GetAll() const {
        return All<T>([&](auto see) { VisitOwn(see); });
    }
    template <class T> std::vector<Ref<T>> GetAllBelow(Among among = Among::Active) const {
        return All<T>([&](auto see) { VisitBelow(among, see); });
    }

    // Runs the method of that name on every script that has one, also if it is switched off, on active
    // objects.
    enum class Reach { Self, Below, Ancestors };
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

    using See = std::function<bool(Component&)>; // true: that is enough
    bool VisitOwn(const See& see) const;
    bool VisitBelow(Among among, const See& see) const;
    template <class T, class Visit> static std::vector<Ref<T>> All(Visit visit) {
        std::vector<Ref<T>> found;
        visit([&](Component& component) {
            if (T* match = dynamic_cast<T*>(&component)) found.emplace_back(match, component);
            return false;
        });
        return found;
    }
    template <class T, class Visit> static Ref<T> First(Visit visit) {
        Ref<T> found;
        visit([&](Component& component) {
            T* match = dynamic_cast<T*>(&component);
            if (match) found = Ref<T>(match, component);
            return match != nullptr;
        });
        return found;
    }

    void Attach(Held<Component> component);
    std::vector<Held<Object>>& Siblings() const;
    void Wake(); // it and all below it have just become active
    static void Wake(const std::vector<Held<Component>>& all);
    void Sleep();
    void EndWithChildren();
    void Finish();                           // Destroyed, in it and all below it
    void Join(const Ref<Object>& newParent); // or the active scene
    void Leave();
    std::vector<Held<Component>> NoteBelow(Among among) const;

    Ref<Object> parent;
    Scene* scene = nullptr; // of a root
    std::vector<Held<Object>> children;
    std::vector<Held<Component>> components;
    float rotation = 0;
    bool active = true;
};

// A field that names an object of the same document, "#Main Camera", or means a component of it.
template <class T> struct Field<Ref<T>> {
    static void Visit(Archive& archive, Ref<T>& ref) {
        std::string name;
        if (!archive.IsReading() && ref) name = archive.NameOf(&ObjectOf(*ref));
        archive.Value(name);
        if (!archive.IsReading() || name.empty()) return;
        Object* object = dynamic_cast<Object*>(archive.Find(name.substr(name.starts_with('#'))));
        if (!object) return;
        if constexpr (std::is_same_v<T, Object>)
            ref = object;
        else if (!(ref = object->Get<T>()))
            archive.Report("'" + name + "' has no " + std::string(TypeName<T>()));
    }

private:
    static Object& ObjectOf(T& target) {
        if constexpr (std::is_same_v<T, Object>)
            return target;
        else
            return *dynamic_cast<Component&>(target).GetObject();
    }
};

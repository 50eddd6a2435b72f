// Kept: the base class of scripts, views, elements and managers. Others can check if one is alive, and its
// memory stays as long as anything uses it.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>

// Thrown by `->` on an empty Ref or Held, and by code that is missing something essential.
class MissingError : public std::runtime_error {
    using runtime_error::runtime_error;
};

class Kept {
public:
    Kept(const Kept&) = delete;
    Kept& operator=(const Kept&) = delete;

    // Whether the object is still in use. False once it's destroyed or its last holder lets go, even if a
    // task still keeps its memory.
    bool IsAlive() const { return isAlive; }

protected:
    Kept() = default;
    virtual ~Kept();

    // The second phase of construction, when all overrides work. Call Base::Initialize() first.
    virtual void Initialize() {}
    // Runs once when its life ends, before memory is freed.
    virtual void Ended() {}
    // Ends its life now: every Ref to it becomes null, and everything it owns ends.
    void End();

private:
    template <class T> friend class Held;
    template <class T> friend class Ref;
    friend class AliveFlag;
    friend class Use;

    void AddHolder() {
        ++holders;
        ++uses;
    }
    void RemoveHolder();
    void RemoveUse();

    mutable class AliveFlag* aliveFlag = nullptr; // set by the first Ref or Owner
    int uses = 1;                                 // holders and running tasks, including the creator
    int holders = 1;
    bool isAlive = true;
};

// Whether an object is alive. The object shares this with all Refs to it, and it stays until the last of them
// is gone, so that they can still ask.
class AliveFlag {
public:
    static AliveFlag* FindOrCreate(const Kept* object); // null for no object
    void AddRef() { ++refs; }
    void RemoveRef() {
        --refs;
        if (refs == 0) delete this;
    }
    bool IsAlive() const { return isAlive; }

private:
    friend class Kept;
    int refs = 1; // the first is the object itself
    bool isAlive = true;
};

// A weak reference to an owner: subscriptions, tweens, scheduled steps and bound tasks end with it. An empty
// one never ends.
class Owner {
public:
    Owner() = default;
    Owner(const Kept* owner) : aliveFlag(AliveFlag::FindOrCreate(owner)) {
        if (aliveFlag) aliveFlag->AddRef();
    }
    Owner(const Kept& owner) : Owner(&owner) {}
    Owner(const Owner& o) : aliveFlag(o.aliveFlag) {
        if (aliveFlag) aliveFlag->AddRef();
    }
    Owner(Owner&& o) noexcept : aliveFlag(std::exchange(o.aliveFlag, nullptr)) {}
    Owner& operator=(Owner o) noexcept {
        std::swap(aliveFlag, o.aliveFlag);
        return *this;
    }
    ~Owner() {
        if (aliveFlag) aliveFlag->RemoveRef();
    }

    bool IsGone() const { return aliveFlag && !aliveFlag->IsAlive(); }
    bool operator==(const Owner& o) const { return aliveFlag == o.aliveFlag; }

private:
    AliveFlag* aliveFlag = nullptr;
};

// Keeps an object in memory, but not alive. Running tasks use it to hold on to `this`.
class Use {
public:
    explicit Use(const Kept* object = nullptr) : kept(const_cast<Kept*>(object)) {
        if (kept) ++kept->uses;
    }
    Use(const Use&) = delete;
    Use& operator=(const Use&) = delete;
    ~Use() { End(); }
    void End() {
        Kept* object = std::exchange(kept, nullptr);
        if (object) object->RemoveUse();
    }

private:
    Kept* kept;
};

// A type's name as written in the source.
template <class T> constexpr std::string_view TypeName() {
    constexpr std::string_view BeforeName = "[T = ", AfterName = "]";
    std::string_view text = __PRETTY_FUNCTION__; // "... [T = Name]"
    text.remove_prefix(text.find(BeforeName) + BeforeName.size());
    text.remove_suffix(AfterName.size());
    return text;
}

// Same for an object's dynamic type: TypeName(typeid(*this)).
std::string TypeName(const std::type_info& type);

[[noreturn]] void ThrowMissing(std::string_view type);
// If set, returns a hint to add to the error message, such as the last element that couldn't be found.
inline std::string (*hintForMissing)() = nullptr;

// A reference that becomes null when its object's life ends. It keeps nothing alive.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* to) : object(to), owner(to) {}
    Ref(T* part, const Kept& whole) : object(part), owner(whole) {} // for interfaces of `whole`
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : object(other.Get()), owner(other.owner) {}

    T* Get() const { return object && !owner.IsGone() ? object : nullptr; }
    T* operator->() const {
        if (T* target = Get()) return target;
        ThrowMissing(TypeName<T>());
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get(); }
    template <class U> bool operator==(const Ref<U>& other) const { return Get() == other.Get(); }
    bool operator==(const Kept* other) const { return Get() == other; }

private:
    template <class U> friend class Ref;
    T* object = nullptr;
    Owner owner;
};

// Holds an object. Its life ends when the last holder lets go, unless it's destroyed earlier. A Held doesn't
// become null then, so ask IsAlive().
template <class T> class Held {
public:
    Held() = default;
    Held(std::nullptr_t) {}
    explicit Held(T* shared) : object(shared), kept(shared) {
        if (kept) kept->AddHolder();
    }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Held(const Ref<U>& ref) : Held(static_cast<T*>(ref.Get())) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Held(const Held<U>& other) : object(other.object), kept(other.kept) {
        if (kept) kept->AddHolder();
    }
    Held(const Held& other) : object(other.object), kept(other.kept) {
        if (kept) kept->AddHolder();
    }
    Held(Held&& other) noexcept
        : object(std::exchange(other.object, nullptr)), kept(std::exchange(other.kept, nullptr)) {}
    Held& operator=(Held other) noexcept {
        std::swap(object, other.object);
        std::swap(kept, other.kept);
        return *this;
    }
    ~Held() {
        if (kept) kept->RemoveHolder();
    }

    T* Get() const { return object; }
    T* operator->() const {
        if (object) return object;
        ThrowMissing(TypeName<T>());
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return object; }
    operator Ref<T>() const { return Ref<T>(object); }
    template <class U> bool operator==(const Held<U>& other) const { return object == other.Get(); }
    bool operator==(const Kept* other) const { return kept == other; }

private:
    template <class U> friend class Held;
    template <class U, class... A> friend Held<U> Make(A&&... arguments);
    template <class U> friend U& Single();

    template <class... A> static Held Construct(A&&... arguments) {
        Held made; // without AddHolder, since a new object already counts its creator
        made.object = new T(std::forward<A>(arguments)...);
        made.kept = made.object;
        return made;
    }
    void Initialize() { kept->Initialize(); }

    T* object = nullptr;
    Kept* kept = nullptr; // the same object, so headers can hold forward-declared classes
};

// Creates an object, then calls Initialize.
template <class T, class... A> Held<T> Make(A&&... arguments) {
    Held<T> made = Held<T>::Construct(std::forward<A>(arguments)...);
    made.Initialize();
    return made;
}

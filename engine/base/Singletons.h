// Singletons: one object per class, created on first use. MainLoop::Close destroys them, newest first.
#pragma once

#include "engine/base/Kept.h"

class Singletons {
public:
    static void Empty();

private:
    template <class T> friend T& Single();
    static void Register(void (*destroy)());
};

// The only T, created on first use: `static UserManager& I() { return Single<UserManager>(); }`
template <class T> T& Single() {
    static T* only = nullptr;
    if (only) return *only;
    if constexpr (std::is_base_of_v<Kept, T>) {
        static Held<T> held;
        held = Held<T>::Construct();
        only = held.Get(); // set before Initialize, which may call Single<T>()
        Singletons::Register([] {
            // The object is destroyed on return, after `only` has been cleared. If its destructor calls
            // Single<T>(), it gets a new object instead of the one that's half gone.
            const Held<T> destroyed = std::move(held);
            only = nullptr;
        });
        held.Initialize();
    } else {
        only = new T;
        Singletons::Register([] { delete std::exchange(only, nullptr); });
    }
    return *only;
}

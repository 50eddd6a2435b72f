// Asset: shared authored content, such as a picture, a sound, a template or a data record.
#pragma once

#include "engine/base/Kept.h"

#include <memory>

template <class T> class Asset {
public:
    Asset() = default;
    Asset(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Asset(std::shared_ptr<U> s) : shared(std::move(s)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Asset(const Asset<U>& other) : shared(other.Shared()) {}

    T* Get() const { return shared.get(); }
    T* operator->() const {
        if (shared) return shared.get();
        ThrowMissing(TypeName<T>());
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return bool(shared); }
    bool operator==(const Asset&) const = default; // by identity
    const std::shared_ptr<T>& Shared() const { return shared; }
    operator const std::shared_ptr<T>&() const { return shared; }

private:
    std::shared_ptr<T> shared;
};

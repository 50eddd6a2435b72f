// WhileAlive: a callback that may be called late. It does nothing once its owner is gone.
//
//     gate.Ask(WhileAlive(*this, [this] { OpenBook(); }));
#pragma once

#include "engine/base/Kept.h"

template <class F> auto WhileAlive(Owner owner, F callback) {
    return [owner = std::move(owner), callback = std::move(callback)](const auto&... arguments) {
        if (!owner.IsGone()) callback(arguments...);
    };
}

// Event: calls its handlers in the order they were added, even if they change the event as it runs.
#pragma once

#include "engine/base/Kept.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

// Runs a callback. If it throws, the error is logged and goes no further.
void Guarded(const std::function<void()>& callback);
// Logs the error being handled, as Guarded does.
void ReportCaughtError();

using HandlerId = uint64_t;
HandlerId NextHandlerId();

template <class... A> class Event {
public:
    using Handler = std::function<void(A...)>;

    // A handler is dropped with its owner. One added twice runs twice.
    HandlerId Add(Owner owner, Handler handler) {
        if (!list) list = std::make_shared<List>();
        if (list->raises == 0) list->Tidy();
        list->entries.push_back(
            std::make_shared<Entry>(NextHandlerId(), std::move(owner), std::move(handler)));
        return list->entries.back()->id;
    }
    // For permanent handlers.
    HandlerId Add(Handler handler) { return Add(Owner(), std::move(handler)); }

    void Remove(HandlerId id) {
        RemoveIf([&](const Entry& entry) { return entry.id == id; });
    }
    void RemoveAllOf(const Owner& owner) {
        RemoveIf([&](const Entry& entry) { return entry.owner == owner; });
    }
    void Clear() {
        RemoveIf([](const Entry&) { return true; });
    }
    bool HasHandlers() const {
        if (list)
            for (auto& entry : list->entries)
                if (entry->IsOn()) return true;
        return false;
    }

    // Handlers removed during the call are skipped; new ones wait for the next call.
    void Raise(A... arguments) const {
        if (!list) return;
        std::shared_ptr<List> raised = list; // handlers may destroy the event itself
        ++raised->raises;
        for (size_t i = 0, count = raised->entries.size(); i < count; ++i) {
            std::shared_ptr<Entry> entry = raised->entries[i];
            if (!entry->IsOn()) continue;
            try {
                entry->handler(arguments...);
            } catch (...) { ReportCaughtError(); }
        }
        if (--raised->raises == 0) raised->Tidy();
    }
    void operator()(A... arguments) const { Raise(arguments...); }

private:
    struct Entry {
        Entry(HandlerId i, Owner o, Handler h) : id(i), owner(std::move(o)), handler(std::move(h)) {}
        bool IsOn() const { return !removed && !owner.IsGone(); }

        HandlerId id;
        Owner owner;
        Handler handler;
        bool removed = false;
    };
    struct List {
        // Destroys handlers last, since that may remove more handlers from this list.
        void Tidy() {
            std::vector<std::shared_ptr<Entry>> gone;
            std::erase_if(entries, [&](const auto& entry) {
                if (!entry->IsOn()) gone.push_back(entry);
                return !entry->IsOn();
            });
        }
        std::vector<std::shared_ptr<Entry>> entries;
        int raises = 0;
    };

    template <class F> void RemoveIf(F matches) {
        if (!list) return;
        for (auto& entry : list->entries)
            if (matches(*entry)) entry->removed = true;
        if (list->raises == 0) list->Tidy();
    }

    std::shared_ptr<List> list;
};

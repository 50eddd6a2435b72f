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
        list->Tidy();
        const HandlerId id = NextHandlerId();
        list->entries.push_back(std::make_shared<Entry>(id, std::move(owner), std::move(handler)));
        return id;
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
        if (!list) return false;
        for (auto& entry : list->entries)
            if (entry->IsActive()) return true;
        return false;
    }

    // Handlers removed during the call are skipped; new ones wait for the next call.
    void Raise(A... arguments) const {
        if (!list) return;
        const std::shared_ptr<List> raised = list; // handlers may destroy the event itself
        const size_t count = raised->entries.size();
        ++raised->runningCalls;
        for (size_t i = 0; i < count; ++i) {
            const std::shared_ptr<Entry> entry = raised->entries[i];
            if (!entry->IsActive()) continue;
            try {
                entry->handler(arguments...);
            } catch (...) { ReportCaughtError(); }
        }
        --raised->runningCalls;
        raised->Tidy();
    }
    void operator()(A... arguments) const { Raise(arguments...); }

private:
    struct Entry {
        Entry(HandlerId i, Owner o, Handler h) : id(i), owner(std::move(o)), handler(std::move(h)) {}
        bool IsActive() const { return !isRemoved && !owner.IsGone(); }

        HandlerId id;
        Owner owner;
        Handler handler;
        bool isRemoved = false;
    };
    struct List {
        // Drops inactive entries, unless a call is still going through them.
        void Tidy() {
            if (runningCalls > 0) return;
            // Destroying a handler may change this list again, so they're kept until this function returns.
            std::vector<std::shared_ptr<Entry>> inactive;
            for (auto& entry : entries)
                if (!entry->IsActive()) inactive.push_back(entry);
            if (inactive.empty()) return;
            std::erase_if(entries, [](const auto& entry) { return !entry->IsActive(); });
        }
        std::vector<std::shared_ptr<Entry>> entries;
        int runningCalls = 0;
    };

    template <class F> void RemoveIf(F matches) {
        if (!list) return;
        for (auto& entry : list->entries)
            if (matches(*entry)) entry->isRemoved = true;
        list->Tidy();
    }

    std::shared_ptr<List> list;
};

// Cancellation: a source cancels tasks that use its tokens.
#pragma once

#include "engine/base/Event.h"

#include <exception>
#include <memory>

// Thrown from a wait when its task is cancelled. It isn't a failure: tasks that nobody awaits ignore it.
class Cancelled : public std::exception {
public:
    const char* what() const noexcept override { return "cancelled"; }
};

// An empty token is never cancelled. Releasing a source cancels its tokens.
class CancellationToken {
public:
    bool IsCancelled() const { return state && state->isCancelled; }
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw Cancelled();
    }
    // Cancel() runs the callback. If already cancelled, it runs right away.
    HandlerId OnCancel(std::function<void()> callback) const;
    void Remove(HandlerId callback) const;

private:
    friend class CancellationSource;
    struct State {
        void Cancel();
        bool isCancelled = false;
        Event<> callbacks;
    };
    std::shared_ptr<State> state;
};

// All functions can be called repeatedly, in any order, inside callbacks and after Release().
class CancellationSource {
public:
    CancellationSource();
    // A source that's cancelled as soon as any of these tokens is.
    explicit CancellationSource(std::initializer_list<CancellationToken> followed);
    CancellationSource(CancellationSource&&) = default;
    CancellationSource& operator=(CancellationSource&& other) noexcept;
    ~CancellationSource() { Release(); }

    const CancellationToken& Token() const { return token; }
    // Tasks waiting on the token resume in their own step of a frame, never inside this call.
    void Cancel();
    // Cancels whatever uses the old token and returns a new one, so only the latest call continues.
    CancellationToken Renew() {
        *this = CancellationSource();
        return token;
    }
    void CancelAfter(int milliseconds);
    void Follow(const CancellationToken& other);
    void Release(); // cancels, and stops following other tokens
    bool IsCancelled() const { return token.IsCancelled(); }

private:
    // Returns a callback that cancels this source, or does nothing if the source is gone by then.
    std::function<void()> CancelCallback() const;

    CancellationToken token;
    std::vector<std::pair<CancellationToken, HandlerId>> followed;
};

// Cancellation: a source ends what was started with its tokens.
#pragma once

#include "engine/base/Event.h"

#include <exception>
#include <memory>

// Thrown where a task waits and is cancelled. It is no failure: a task that nobody awaits swallows it.
class Cancelled : public std::exception {
public:
    const char* what() const noexcept override { return "cancelled"; }
};

// An empty token is never cancelled. One whose source is released counts as cancelled.
class CancellationToken {
public:
    bool IsCancelled() const { return state && state->cancelled; }
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw Cancelled();
    }
    // The callback runs inside Cancel(), or at once if the token is cancelled already.
    HandlerId OnCancel(std::function<void()> callback) const;
    void Remove(HandlerId callback) const;

private:
    friend class CancellationSource;
    struct State {
        void Cancel();
        bool cancelled = false;
        Event<> callbacks;
    };
    std::shared_ptr<State> state;
};

// Everything here may be done twice, in any order, from inside a callback, and after the release.
class CancellationSource {
public:
    CancellationSource();
    // A source that is cancelled together with any of the tokens.
    explicit CancellationSource(std::initializer_list<CancellationToken> followed);
    CancellationSource(CancellationSource&&) = default;
    CancellationSource& operator=(CancellationSource&& other) noexcept;
    ~CancellationSource() { Release(); }

    const CancellationToken& Token() const { return token; }
    // Tasks that wait with a token go on in the next frame's turn of tasks, never inside this call.
    void Cancel() {
        if (token.state) token.state->Cancel();
    }
    // Ends what goes on with the token so far, and gives one for what begins: only the newest call goes on.
    CancellationToken Renew() {
        *this = CancellationSource();
        return token;
    }
    void CancelAfter(int milliseconds);
    void Follow(const CancellationToken& other);
    void Release();
    bool IsCancelled() const { return token.IsCancelled(); }

private:
    std::function<void()> Canceller() const;
    CancellationToken token;
    std::vector<std::pair<CancellationToken, HandlerId>> followed;
};

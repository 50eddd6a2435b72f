#include "engine/base/Cancellation.h"

#include "engine/base/Task.h"

HandlerId CancellationToken::OnCancel(std::function<void()> callback) const {
    static constexpr HandlerId NothingToRemove = 0;
    if (!state) return NothingToRemove;
    if (state->isCancelled) {
        Guarded(callback);
        return NothingToRemove;
    }
    return state->callbacks.Add(std::move(callback));
}

void CancellationToken::Remove(HandlerId callback) const {
    if (state) state->callbacks.Remove(callback);
}

CancellationSource::CancellationSource() { token.state = std::make_shared<CancellationToken::State>(); }

CancellationSource::CancellationSource(std::initializer_list<CancellationToken> others)
    : CancellationSource() {
    for (auto& other : others) Follow(other);
}

CancellationSource& CancellationSource::operator=(CancellationSource&& other) noexcept {
    Release();
    token = std::move(other.token);
    followed = std::move(other.followed);
    return *this;
}

void CancellationToken::State::Cancel() {
    if (isCancelled) return;
    isCancelled = true;
    callbacks();
    callbacks.Clear();
}

static Task<> CallLater(std::function<void()> callback, int milliseconds, CancellationToken token) {
    co_await Delay(milliseconds, token);
    callback();
}

void CancellationSource::CancelAfter(int milliseconds) {
    CallLater(CancelCallback(), milliseconds, token).Forget();
}

void CancellationSource::Follow(const CancellationToken& other) {
    followed.emplace_back(other, other.OnCancel(CancelCallback()));
}

void CancellationSource::Cancel() {
    const auto state = token.state; // kept here, since a callback may renew this source
    if (state) state->Cancel();
}

void CancellationSource::Release() {
    Cancel(); // also cancels the sources that follow this one
    const auto released = std::exchange(followed, {});
    for (auto& [other, callback] : released) other.Remove(callback);
}

std::function<void()> CancellationSource::CancelCallback() const {
    return [weak = std::weak_ptr(token.state)] {
        if (auto state = weak.lock()) state->Cancel();
    };
}

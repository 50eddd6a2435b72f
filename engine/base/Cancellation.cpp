#include "engine/base/Cancellation.h"

#include "engine/base/Task.h"

HandlerId CancellationToken::OnCancel(std::function<void()> callback) const {
    if (!state) return 0;
    if (!state->cancelled) return state->callbacks.Add(std::move(callback));
    Guarded(callback);
    return 0;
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
    if (std::exchange(cancelled, true)) return;
    callbacks();
    callbacks.Clear();
}

static Task<> CallLater(std::function<void()> callback, int milliseconds, CancellationToken token) {
    co_await Delay(milliseconds, token);
    callback();
}

void CancellationSource::CancelAfter(int milliseconds) {
    CallLater(Canceller(), milliseconds, token).Forget();
}

void CancellationSource::Follow(const CancellationToken& other) {
    followed.emplace_back(other, other.OnCancel(Canceller()));
}

void CancellationSource::Release() {
    if (token.state) token.state->Cancel(); // also cancels any followers
    for (auto& [other, callback] : std::exchange(followed, {})) other.Remove(callback);
}

std::function<void()> CancellationSource::Canceller() const {
    return [weak = std::weak_ptr(token.state)] {
        if (auto state = weak.lock()) state->Cancel();
    };
}

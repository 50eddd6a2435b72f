#include "engine/sound/Loudspeakers.h"

#include <SDL2/SDL.h>
#include <pulse/pulseaudio.h>

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <string_view>
#include <thread>
#include <utility>

using namespace std::chrono_literals;
using std::chrono::steady_clock;

static constexpr int Playback = 0; // in SDL's calls: devices that play sound, not those that record it

static void RunWhile(pa_mainloop* loop, auto isWaiting) {
    while (isWaiting()) {
        const int result = pa_mainloop_iterate(loop, true, nullptr);
        if (result < 0) return;
    }
}

static void ConnectToServer(pa_mainloop* loop, pa_context* context) {
    pa_context_connect(context, nullptr, PA_CONTEXT_NOFLAGS, nullptr);
    RunWhile(loop, [&] {
        const pa_context_state_t state = pa_context_get_state(context);
        return PA_CONTEXT_IS_GOOD(state) && state != PA_CONTEXT_READY;
    });
}

// Asks the sound server. False if there's no answer.
static bool LacksDevice(pa_mainloop* loop, pa_context* context) {
    bool lacksDevice = false;
    const auto onAnswer = [](pa_context*, const pa_server_info* server, void* result) {
        if (!server) return;
        const bool hasDevices = server->default_sink_name && server->default_source_name;
        *static_cast<bool*>(result) = !hasDevices;
    };
    pa_operation* question = pa_context_get_server_info(context, onAnswer, &lacksDevice);
    if (!question) return false; // there's no connection
    RunWhile(loop, [&] { return pa_operation_get_state(question) == PA_OPERATION_RUNNING; });
    pa_operation_unref(question);
    return lacksDevice;
}

// Whether the sound server lacks a default output or input. SDL would read the missing name and crash.
static bool ServerLacksDevice() {
    const char* driver = SDL_GetHint(SDL_HINT_AUDIODRIVER);
    const bool mayUseServer = !driver || driver == std::string_view("pulseaudio");
    if (!mayUseServer) return false;

    pa_mainloop* loop = pa_mainloop_new();
    pa_context* context = pa_context_new(pa_mainloop_get_api(loop), nullptr);
    ConnectToServer(loop, context);
    const bool lacksDevice = LacksDevice(loop, context);
    pa_context_disconnect(context);
    pa_context_unref(context);
    pa_mainloop_free(loop);
    return lacksDevice;
}

struct Loudspeakers::Link {
    const int rate;
    Source source; // empty once the owner is gone

    mutable std::mutex mutex;
    std::condition_variable changed;
    steady_clock::time_point lastFilled = steady_clock::now();
    bool mustRestart = false; // to look for another device

    Link(int r, Source s) : rate(r), source(std::move(s)) {}

    // Waits this long. Returns false early if another device is wanted or the owner is gone.
    bool Wait(std::chrono::milliseconds time) {
        std::unique_lock lock(mutex);
        const bool isInterrupted = changed.wait_for(lock, time, [this] { return mustRestart || !source; });
        return !isInterrupted;
    }
    // False if the owner is gone.
    bool BeginSearch() {
        std::scoped_lock lock(mutex);
        mustRestart = false;
        return bool(source);
    }

    void Fill(std::span<int16_t> samples) {
        std::scoped_lock lock(mutex);
        lastFilled = steady_clock::now();
        if (source)
            source(samples);
        else
            std::ranges::fill(samples, int16_t(0));
    }

    // Returns once the device is gone, another one is wanted, or the owner is gone.
    void PlayOnDevice() {
        SDL_AudioSpec spec{};
        spec.freq = rate;
        spec.format = AUDIO_S16SYS;
        spec.channels = 2;
        spec.samples = 2048;
        spec.userdata = this;
        spec.callback = [](void* self, Uint8* bytes, int count) {
            const std::span samples(reinterpret_cast<int16_t*>(bytes), size_t(count) / sizeof(int16_t));
            static_cast<Link*>(self)->Fill(samples);
        };
        const SDL_AudioDeviceID device = SDL_OpenAudioDevice(nullptr, Playback, &spec, nullptr, 0);
        if (!device) return;
        SDL_PauseAudioDevice(device, false);
        while (SDL_GetAudioDeviceStatus(device) == SDL_AUDIO_PLAYING)
            if (!Wait(200ms)) break;
        SDL_CloseAudioDevice(device);
    }

    // Runs on its own thread until the owner is gone, and looks for a device whenever none is playing.
    void Play() {
        while (BeginSearch()) {
            // SDL's audio is initialized anew each time, since the sound server may have changed.
            if (!ServerLacksDevice() && SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
                // With no device, trying to open one makes ALSA print a page of errors.
                if (SDL_GetNumAudioDevices(Playback) > 0) PlayOnDevice();
                SDL_QuitSubSystem(SDL_INIT_AUDIO);
            }
            Wait(1s);
        }
        SDL_TLSCleanup(); // SDL only cleans up after its own threads
    }
};

Loudspeakers::Loudspeakers(int rate, Source source) : link(std::make_shared<Link>(rate, std::move(source))) {
    std::packaged_task<void()> playing([link = link] { link->Play(); });
    ended = playing.get_future();
    std::thread(std::move(playing)).detach();
}

Loudspeakers::~Loudspeakers() {
    {
        std::scoped_lock lock(link->mutex);
        link->source = nullptr; // makes the thread end
    }
    link->changed.notify_all();
    ended.wait_for(500ms); // only a hung sound server takes longer, perhaps forever
}

bool Loudspeakers::ArePlaying() const {
    std::scoped_lock lock(link->mutex);
    return steady_clock::now() < link->lastFilled + 1s;
}

void Loudspeakers::Restart() {
    {
        std::scoped_lock lock(link->mutex);
        link->mustRestart = true;
    }
    link->changed.notify_all();
}

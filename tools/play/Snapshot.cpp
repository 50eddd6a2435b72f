#include "tools/play/Snapshot.h"

#include "engine/scene/Scenes.h"
#include "engine/sound/SoundSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "tools/play/Shown.h"

#include <fmt/format.h>

#include <algorithm>

// Messages disappear on their own, so they aren't compared.
static bool IsMessage(Ref<Element> element) {
    while (element && element->Name() != "Toaster") element = element->Parent();
    return bool(element);
}

static bool IsForFingers(const Element& element) {
    return dynamic_cast<const Button*>(&element) || dynamic_cast<const Toggle*>(&element) ||
           dynamic_cast<const TextField*>(&element);
}

static std::string Tell(const Shown& shown) {
    const Rect box = shown.Box();
    std::string line = shown.name + (shown.key.empty() ? "" : " (" + shown.key + ")");
    if (!shown.text.empty()) line += " \"" + shown.text + "\"";
    if (!shown.element->IsEnabledInTree()) line += ", off";
    if (const auto* toggle = dynamic_cast<const Toggle*>(shown.element.Get()))
        line += toggle->IsOn() ? ", on" : "";
    line += fmt::format(", {:.0f} x {:.0f}", box.width, box.height);
    return shown.IsInList() ? line : line + fmt::format(" at {:.0f} {:.0f}", box.x, box.y);
}

Snapshot Snapshot::Take() {
    Snapshot now;
    for (const Shown& shown : Shown::All()) {
        if (!shown.element || (shown.text.empty() && !IsForFingers(*shown.element))) continue;
        if (IsMessage(shown.element)) continue;
        if (shown.IsOnScreen() || shown.IsInList()) now.lines.push_back(Tell(shown));
    }
    for (auto& source : Scenes::FindAll<SoundSource>())
        if (source->loop && source->IsPlaying())
            now.lines.push_back(fmt::format("{} sounds, at {:.2f}", source->GetObject()->name,
                                            source->volume * Mixer::VolumeOf(source->group)));
    std::ranges::sort(now.lines);
    return now;
}

std::string Snapshot::Differences(const Snapshot& before, const Snapshot& after) {
    std::string told;
    const auto tell = [&told](const char* when, const Snapshot& one, const Snapshot& other) {
        std::vector<std::string> lacking;
        std::ranges::set_difference(one.lines, other.lines, std::back_inserter(lacking));
        for (auto& line : lacking) told += fmt::format("\n    {}: {}", when, line);
    };
    tell("only before", before, after);
    tell("only after", after, before);
    return told;
}

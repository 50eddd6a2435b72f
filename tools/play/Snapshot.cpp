#include "tools/play/Snapshot.h"

#include "engine/scene/Scenes.h"
#include "engine/sound/SoundSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "tools/play/Shown.h"

#include <fmt/format.h>

#include <algorithm>

// Messages disappear on their own, so snapshots leave them out.
static bool IsMessage(Ref<Element> element) {
    while (element && element->Name() != "Toaster") element = element->Parent();
    return bool(element);
}

static bool IsForFingers(const Element& element) {
    return dynamic_cast<const Button*>(&element) || dynamic_cast<const Toggle*>(&element) ||
           dynamic_cast<const TextField*>(&element);
}

static std::string Describe(const Shown& shown) {
    const Rect box = shown.Box();
    std::string line = shown.name + (shown.key.empty() ? "" : " (" + shown.key + ")");
    if (!shown.text.empty()) line += " \"" + shown.text + "\"";
    if (!shown.element->IsEnabledInTree()) line += ", off";
    const auto* toggle = dynamic_cast<const Toggle*>(shown.element.Get());
    if (toggle && toggle->IsOn()) line += ", on";
    line += fmt::format(", {:.0f} x {:.0f}", box.width, box.height);
    if (!shown.IsInList()) line += fmt::format(" at {:.0f} {:.0f}", box.x, box.y);
    return line;
}

Snapshot Snapshot::Take() {
    Snapshot snapshot;
    for (const Shown& shown : Shown::All()) {
        if (!shown.element || (shown.text.empty() && !IsForFingers(*shown.element))) continue;
        if (IsMessage(shown.element)) continue;
        if (shown.IsOnScreen() || shown.IsInList()) snapshot.lines.push_back(Describe(shown));
    }
    for (auto& source : Scenes::FindAll<SoundSource>())
        if (source->loop && source->IsPlaying())
            snapshot.lines.push_back(fmt::format("{} sounds, at {:.2f}", source->GetObject()->name,
                                                 source->volume * Mixer::VolumeOf(source->group)));
    std::ranges::sort(snapshot.lines);
    return snapshot;
}

std::string Snapshot::Differences(const Snapshot& before, const Snapshot& after) {
    std::vector<std::string> lost, added;
    std::ranges::set_difference(before.lines, after.lines, std::back_inserter(lost));
    std::ranges::set_difference(after.lines, before.lines, std::back_inserter(added));
    std::string differences;
    for (auto& line : lost) differences += "\n    only before: " + line;
    for (auto& line : added) differences += "\n    only after: " + line;
    return differences;
}

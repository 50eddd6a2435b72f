// Things for developers to try by hand: the device's vibrations, and calls to the server with a test account.

#include "app/canvas_widgets/SafeAreaFitter.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/engagement/AttributionManager.h"
#include "app/shell/HapticService.h"
#include "app/user/QvApi.h"
#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasControl.h"
#include "engine/canvas/CanvasText.h"
#include "engine/device/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Steps.h"

#include <cmath>

namespace {

// Reacts as soon as a finger touches it.
class HapticKey : public CanvasControl {
public:
    static constexpr Color Rest{0.25f, 0.5f, 0.85f, 1}, Pressed{0.15f, 0.35f, 0.65f, 1};
    std::function<void()> action;

private:
    void PointerDown(const WorldPointer&) override {
        Background()->color = Pressed;
        action();
    }
    void PointerUp(const WorldPointer&) override { Background()->color = Rest; }
};

// Shows a key for each kind of vibration.
class HapticTestScene : public Script {
    void Started() override;
    static void CreateButton(const Ref<Object>& parent, const std::string& label,
                             std::function<void()> onClick, Vector2 upperLeft, Vector2 size, float fontSize);
};

void HapticTestScene::Started() {
    auto sheet = Object::New("Canvas", GetObject());
    sheet->Add<Canvas>()->referenceSize = Screen::Size();
    auto safeArea = Object::New("SafeArea", sheet);
    safeArea->Add<CanvasRect>()->SetSizeOffset({});
    safeArea->Add<SafeAreaFitter>();

    using enum HapticService::ImpactStyle;
    std::vector<std::pair<std::string, std::function<void()>>> keys;
    for (auto style : {Light, Medium, Heavy, Soft, Rigid})
        keys.emplace_back(EnumName(style), [style] { HapticService::Impact(style); });
    keys.emplace_back("Success", &HapticService::Success);
    keys.emplace_back("Warning", &HapticService::Warning);
    keys.emplace_back("Error", &HapticService::Error);
    keys.emplace_back("Select", &HapticService::Selection);

    constexpr float Edge = 10, Gap = 8, HighestKey = 120;
    const Vector2 room = Screen::SafeArea().Size();
    const int columns = room.x > room.y ? 5 : 3, rows = (int(keys.size()) + columns - 1) / columns;
    const Vector2 size{(room.x - 2 * Edge - float(columns - 1) * Gap) / float(columns),
                       std::min((room.y - 2 * Edge - float(rows - 1) * Gap) / float(rows), HighestKey)};
    const float fontSize = std::clamp(std::floor(size.y * 0.3f), 14.0f, 32.0f);
    for (int i = 0; i < int(keys.size()); ++i) {
        const Vector2 place{float(i % columns), float(i / columns)};
        CreateButton(safeArea, keys[size_t(i)].first, keys[size_t(i)].second,
                     {Edge + place.x * (size.x + Gap), room.y - Edge - place.y * (size.y + Gap)}, size,
                     fontSize);
    }
}

void HapticTestScene::CreateButton(const Ref<Object>& parent, const std::string& label,
                                   std::function<void()> onClick, Vector2 upperLeft, Vector2 size,
                                   float fontSize) {
    auto key = Object::New(label, parent);
    auto rect = key->Add<CanvasRect>();
    rect->SetAnchors({{0, 0}, {0, 0}});
    rect->SetPivot({0, 1});
    rect->SetSize(size);
    rect->SetAnchoredPosition(upperLeft);
    key->Add<CanvasImage>()->color = HapticKey::Rest;
    key->Add<HapticKey>()->action = std::move(onClick);
    auto text = Object::New("Text", key)->Add<CanvasText>();
    text->text = label;
    text->style = {.size = fontSize, .bold = true, .align = TextAlign::Center};
}

// Asks the member server about a teacher. The answers appear in the log.
class QvApiDebugTests : public Script {
public:
    std::string email, pin;

    Task<> TeacherEmailExists() {
        const auto response = co_await QvApi::TeacherEmailExists(email);
        if (response.Successful())
            Log::Info("Email exists: {}", email);
        else if (response.ContainsError(ResponseError::DoesNotExist))
            Log::Info("Email not found!");
        else
            Log::Error("Error response: {}", response.ListAllErrorTypes());
    }
    Task<> TeacherLogin() {
        const auto response = co_await QvApi::TeacherLogin(email, pin);
        if (response.Successful())
            Log::Info("Teacher Login Successful: {}", response.data->email);
        else
            Log::Info("Error response: {}", response.ListAllErrorTypes());
    }

private:
    void Started() override { TeacherEmailExists().Forget(); }
};

std::string ShowHaptics(App&, PlayWords&) {
    ClearScene();
    auto eye = Object::New("Eye");
    eye->localPosition.z = -10;
    eye->Add<Camera>()->background = Color::White();
    Object::New("Haptics")->Add<HapticTestScene>();
    RunFor(0.1);
    return "";
}

std::string AskAboutTeacher(App&, PlayWords& words) {
    auto tests = Object::New("Teacher calls")->Add<QvApiDebugTests>();
    tests->email = words.Word("an email address");
    tests->pin = words.Word("a PIN");
    RunFor(1);
    tests->TeacherLogin().Forget();
    RunFor(1);
    tests->GetObject()->Destroy();
    return "";
}

std::string Report(App&, PlayWords&) {
    Log::Info("Analytics are {}", AnalyticsManager::I().AnalyticsManagerReady ? "ready" : "not ready yet");
    AttributionEvents::RecordRegistrationComplete();
    return "";
}

const PlaySteps steps{
    {"haptics", "- shows a key for each way to vibrate, in place of the scene", &ShowHaptics},
    {"teacher-calls", "EMAIL PIN - asks the member server about a teacher, and logs in", &AskAboutTeacher},
    {"report-registration", "- reports a sign-up to the services that count them", &Report},
};

} // namespace

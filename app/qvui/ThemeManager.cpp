#include "app/qvui/ThemeManager.h"

#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/Scenes.h"

#include <fmt/core.h>

void ThemeManager::Follow(const Ref<Document>& document) {
    auto apply = [document] {
        document->SetSettings(GetCalculatedPanelSettings());
        if (auto root = document->Root()) SetResponsiveClasses(root);
    };
    apply();
    DeviceOrientationUtility::OnOrientationChange.RemoveAllOf(*document);
    DeviceOrientationUtility::OnOrientationChange.Add(*document, apply);
    Screen::Changed.RemoveAllOf(*document);
    Screen::Changed.Add(*document, apply); // a window can also be resized
}

std::optional<QVUIOrientation> ThemeManager::OnlyOrientation(SceneIndex scene) {
    switch (scene) {
    case SceneIndex::GrownupZone:
        return QVUIOrientation::Portrait;
    case SceneIndex::Lessons:
    case SceneIndex::TeacherAdmin:
        return QVUIOrientation::Landscape;
    default:
        return std::nullopt;
    }
}

// A window can't be rotated. Pages that need another orientation are centered in it, at tablet size.
static std::optional<QVUIOrientation> OrientationInWindow() {
    if (Device::I().CanBeTurned()) return std::nullopt;
    const auto only = ThemeManager::OnlyOrientation(SceneIndex(Scenes::ActiveIndex()));
    const auto now = DeviceOrientationUtility::DetectDeviceOrientation();
    if (only && only != now) return only;
    // A window that's barely taller than wide isn't tall enough for pages that wide.
    const bool isLow =
        now == QVUIOrientation::Portrait && DeviceOrientationUtility::GetAspectRatio() < 4 / 3.f;
    return isLow ? std::optional(now) : std::nullopt;
}

Asset<PanelSettings> ThemeManager::GetCalculatedPanelSettings() {
    const auto inWindow = OrientationInWindow();
    const char* kind = inWindow ? "Window" : DeviceOrientationUtility::IsTablet() ? "Tablet" : "Phone";
    const auto orientation = inWindow.value_or(DeviceOrientationUtility::DetectDeviceOrientation());
    return Resources::Load<PanelSettings>(fmt::format("UI/{}{}", kind, EnumName(orientation)));
}

void ThemeManager::SetResponsiveClasses(const Ref<Element>& root) {
    const auto inWindow = OrientationInWindow();
    const bool isAcross =
        inWindow.value_or(DeviceOrientationUtility::DetectDeviceOrientation()) == QVUIOrientation::Landscape;
    const bool isTablet = inWindow || DeviceOrientationUtility::IsTablet();
    root->SetClass("landscape-phone", isAcross && !isTablet);
    root->SetClass("landscape-tablet", isAcross && isTablet);
    root->SetClass("portrait-phone", !isAcross && !isTablet);
    root->SetClass("portrait-tablet", !isAcross && isTablet);
}

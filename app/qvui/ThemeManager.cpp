#include "app/qvui/ThemeManager.h"

#include "app/qvui/DeviceOrientationUtility.h"
#include "engine/device/Device.h"
#include "engine/scene/Scenes.h"

void ThemeManager::Follow(const Ref<Document>& document) {
    auto apply = [document] {
        document->SetSettings(GetCalculatedPanelSettings());
        if (auto root = document->Root()) SetResponsiveClasses(root);
    };
    apply();
    DeviceOrientationUtility::OnOrientationChange.RemoveAllOf(*document);
    DeviceOrientationUtility::OnOrientationChange.Add(*document, apply);
}

// A window isn't turned for such pages: they stand in its middle, as on a tablet.
static bool StandsInWideWindow() {
    return !Device::I().CanBeTurned() && DeviceOrientationUtility::IsLandscape() &&
           ThemeManager::IsUpright(SceneIndex(Scenes::ActiveIndex()));
}

Asset<PanelSettings> ThemeManager::GetCalculatedPanelSettings() {
    if (StandsInWideWindow()) return Resources::Load<PanelSettings>("UI/UprightInWideWindow");
    return Resources::Load<PanelSettings>(std::string("UI/") +
                                          (DeviceOrientationUtility::IsTablet() ? "Tablet" : "Phone") +
                                          EnumName(DeviceOrientationUtility::DetectDeviceOrientation()));
}

void ThemeManager::SetResponsiveClasses(const Ref<Element>& root) {
    const bool isInWideWindow = StandsInWideWindow();
    const bool isAcross = DeviceOrientationUtility::IsLandscape() && !isInWideWindow,
               isTablet = DeviceOrientationUtility::IsTablet() || isInWideWindow;
    root->SetClass("landscape-phone", isAcross && !isTablet);
    root->SetClass("landscape-tablet", isAcross && isTablet);
    root->SetClass("portrait-phone", !isAcross && !isTablet);
    root->SetClass("portrait-tablet", !isAcross && isTablet);
}

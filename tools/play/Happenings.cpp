#include "tools/play/Happenings.h"

#include "app/user/QvApi.h"
#include "app/user/QvApiManager.h"
#include "app/user/UserManager.h"
#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "tools/member_server/MemberServer.h"
#include "tools/play/Shown.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace {

using namespace std::chrono_literals;

std::multimap<double, std::function<void()>> later;
const StepHook happen(Step::Input, [] {
    while (!later.empty() && later.begin()->first <= Clock::UnscaledTime()) {
        const auto happens = later.begin()->second;
        later.erase(later.begin());
        happens();
    }
});

// Prefers a child whose name is on the screen, such as the one whose page is open.
ChildHandle AnyChild(int number) {
    std::vector<ChildHandle> all(Users().Children().begin(), Users().Children().end()), named;
    const auto texts = Shown::Texts();
    std::ranges::copy_if(all, std::back_inserter(named), [&](const ChildHandle& child) {
        return std::ranges::find(texts, child->childsName) != texts.end();
    });
    if (!named.empty() && number % 4) all = named;
    return all.empty() ? ChildHandle() : all[size_t(number) % all.size()];
}

void Leave(std::chrono::seconds length) {
    MainLoop::FocusChanged(false);
    Happening::Later(0.1, [length] {
        Clock::SetNow(Clock::Now() + length);
        MainLoop::FocusChanged(true);
    });
}

// The app learns about changes from other devices when somebody returns to it.
Task<> Rename(ChildModel child) {
    co_await QvApiManager::UpdateChild(QvApiManager::ChangeNameRequest(child, child.childsName + "a"));
    Leave(2s);
}
Task<> GetOn(std::shared_ptr<ChildModel> child) {
    co_await QvApi::UpdateLessonProgress(child);
    Leave(2s);
}
Task<> Delete(std::string id) {
    co_await QvApi::ArchiveChild(id);
    Leave(2s);
}
Task<> ChangeEmail(std::string email) {
    co_await QvApiManager::ChangeEmail(email);
    Leave(2s);
}
Task<> Add(std::string name) {
    co_await QvApi::AddChild(5, "4", ChildModel::ChildGenderUnspecified, name, "");
    Leave(2s);
}

bool IsFamily() { return Users().HasServerAccount() && !Users().IsTeacher(); }

void Turn(int number) {
    Screen::Turn(number % 2 ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeRight);
}

const std::vector<Happening> happenings{
    {"nothing happens", 15, [](MemberServer&, int) {}},
    {"a child gets further elsewhere", 3,
     [](MemberServer&, int number) {
         const auto child = AnyChild(number);
         if (!child || !Users().HasServerAccount()) return;
         const auto copy = std::make_shared<ChildModel>(*child);
         copy->MoveTo({child->CurrentLessonIndex() + number % 5, number % 3});
         GetOn(copy).Forget();
     }},
    {"a child gets another name elsewhere", 2,
     [](MemberServer&, int number) {
         if (const auto child = AnyChild(number); child && IsFamily()) Rename(*child).Forget();
     }},
    {"a child is deleted elsewhere", 3,
     [](MemberServer&, int number) {
         if (Users().Children().size() > 1 && IsFamily()) Delete(AnyChild(number)->childsId).Forget();
     }},
    {"a child is added elsewhere", 2,
     [](MemberServer&, int number) {
         if (Users().Children().size() < 3 && IsFamily()) Add(number % 2 ? "Ida" : "Maximiliane").Forget();
     }},
    {"the email address changes elsewhere", 2,
     [](MemberServer&, int number) {
         if (IsFamily()) ChangeEmail(fmt::format("robin{}@family.example", number)).Forget();
     }},
    {"a link is opened", 8,
     [](MemberServer&, int number) {
         static constexpr const char* places[] = {"lessonsmap", "bookstab",     "videostab",
                                                  "gamestab",   "grownuppanel", "placementassessment",
                                                  "vavorovazur"};
         Device::OpenLink(std::string("quorvel://open?qvdest=") + places[size_t(number) % std::size(places)]);
     }},
    {"a night passes", 2, [](MemberServer&, int) { Leave(20h); }},
    {"the app is left for ten minutes", 2, [](MemberServer&, int) { Leave(10min); }},
    {"the app is left for a moment", 2, [](MemberServer&, int) { Leave(2s); }},
    {"the screen is turned", 3, [](MemberServer&, int number) { Turn(number); }},
    {"the screen is turned twice", 2,
     [](MemberServer&, int number) {
         Turn(number);
         Happening::Later(0.05 * (number % 10), [number] { Turn(number + 1); });
     }},
    {"the network goes", 2, [](MemberServer&, int) { SimulatedDevice::I().network = NetworkKind::None; }},
    {"the network goes and comes back", 2,
     [](MemberServer&, int number) {
         SimulatedDevice::I().network = NetworkKind::None;
         Happening::Later(0.1 * (number % 20),
                          [] { SimulatedDevice::I().network = NetworkKind::LocalNetwork; });
     }},
    {"the server refuses", 2,
     [](MemberServer& server, int) { server.Control("misbehave", R"({"status": 503, "times": 2})"); }},
    {"an answer gets lost", 2,
     [](MemberServer& server, int) { server.Control("misbehave", R"({"cut": true, "times": 1})"); }},
    {"the server is slow", 2,
     [](MemberServer& server, int) { server.Control("misbehave", R"({"delay": 4000, "times": 2})"); }},
};

} // namespace

const std::vector<Happening>& Happening::All() { return happenings; }

void Happening::Later(double seconds, std::function<void()> happens) {
    later.emplace(Clock::UnscaledTime() + seconds, std::move(happens));
}
bool Happening::IsAnyToCome() { return !later.empty(); }
void Happening::Forget() { later.clear(); }

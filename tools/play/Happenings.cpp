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

std::multimap<double, std::function<void()>> scheduled; // by time
const StepHook runScheduled(Step::Input, [] {
    while (!scheduled.empty() && scheduled.begin()->first <= Clock::UnscaledTime()) {
        const auto action = scheduled.begin()->second;
        scheduled.erase(scheduled.begin());
        action();
    }
});

// Chooses a child, usually one whose name is on the screen, such as the child whose page is open.
ChildHandle AnyChild(int variant) {
    std::vector<ChildHandle> candidates(Users().Children().begin(), Users().Children().end()), named;
    const auto texts = Shown::Texts();
    std::ranges::copy_if(candidates, std::back_inserter(named), [&](const ChildHandle& child) {
        return std::ranges::find(texts, child->childsName) != texts.end();
    });
    const bool prefersNamed = variant % 4 != 0; // sometimes, any other child may be chosen, too
    if (prefersNamed && !named.empty()) candidates = named;
    return candidates.empty() ? ChildHandle() : candidates[size_t(variant) % candidates.size()];
}

void Leave(std::chrono::seconds length) {
    MainLoop::FocusChanged(false);
    Happening::Schedule(0.1, [length] {
        Clock::SetNow(Clock::Now() + length);
        MainLoop::FocusChanged(true);
    });
}

// The app learns about changes from other devices when somebody returns to it.
Task<> Rename(ChildModel child) {
    co_await QvApiManager::UpdateChild(QvApiManager::ChangeNameRequest(child, child.childsName + "a"));
    Leave(2s);
}
Task<> UpdateProgress(std::shared_ptr<ChildModel> child) {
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
    co_await QvApi::AddChild(/*avatarNumber*/ 5, /*childsAge*/ "4", ChildModel::ChildGenderUnspecified, name,
                             /*childsClassCode*/ "");
    Leave(2s);
}

bool IsFamily() { return Users().HasServerAccount() && !Users().IsTeacher(); }

void Turn(int variant) {
    Screen::Turn(variant % 2 ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeRight);
}

const std::vector<Happening> happenings{
    {"nothing happens", 15, [](MemberServer&, int) {}},
    {"a child gets further elsewhere", 3,
     [](MemberServer&, int variant) {
         const auto child = AnyChild(variant);
         if (!child || !Users().HasServerAccount()) return;
         const auto copy = std::make_shared<ChildModel>(*child);
         copy->MoveTo({child->CurrentLessonIndex() + variant % 5, variant % 3});
         UpdateProgress(copy).Forget();
     }},
    {"a child gets another name elsewhere", 2,
     [](MemberServer&, int variant) {
         if (const auto child = AnyChild(variant); child && IsFamily()) Rename(*child).Forget();
     }},
    {"a child is deleted elsewhere", 3,
     [](MemberServer&, int variant) {
         if (Users().Children().size() > 1 && IsFamily()) Delete(AnyChild(variant)->childsId).Forget();
     }},
    {"a child is added elsewhere", 2,
     [](MemberServer&, int variant) {
         if (Users().Children().size() < 3 && IsFamily()) Add(variant % 2 ? "Ida" : "Maximiliane").Forget();
     }},
    {"the email address changes elsewhere", 2,
     [](MemberServer&, int variant) {
         if (IsFamily()) ChangeEmail(fmt::format("robin{}@family.example", variant)).Forget();
     }},
    {"a link is opened", 8,
     [](MemberServer&, int variant) {
         static constexpr const char* pages[] = {"lessonsmap", "bookstab",     "videostab",
                                                 "gamestab",   "grownuppanel", "placementassessment",
                                                 "vavorovazur"};
         Device::OpenLink(std::string("quorvel://open?qvdest=") + pages[size_t(variant) % std::size(pages)]);
     }},
    {"a night passes", 2, [](MemberServer&, int) { Leave(20h); }},
    {"the app is left for ten minutes", 2, [](MemberServer&, int) { Leave(10min); }},
    {"the app is left for a moment", 2, [](MemberServer&, int) { Leave(2s); }},
    {"the screen is turned", 3, [](MemberServer&, int variant) { Turn(variant); }},
    {"the screen is turned twice", 2,
     [](MemberServer&, int variant) {
         Turn(variant);
         Happening::Schedule(0.05 * (variant % 10), [variant] { Turn(variant + 1); });
     }},
    {"the network goes", 2, [](MemberServer&, int) { SimulatedDevice::I().network = NetworkKind::None; }},
    {"the network goes and comes back", 2,
     [](MemberServer&, int variant) {
         SimulatedDevice::I().network = NetworkKind::None;
         Happening::Schedule(0.1 * (variant % 20),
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

void Happening::Schedule(double seconds, std::function<void()> action) {
    scheduled.emplace(Clock::UnscaledTime() + seconds, std::move(action));
}
bool Happening::IsAnyScheduled() { return !scheduled.empty(); }
void Happening::CancelScheduled() { scheduled.clear(); }

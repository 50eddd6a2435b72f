#include "tools/play/Steps.h"

#include "app/base/SceneIndex.h"
#include "app/shell/LoadingScreenManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Text.h"
#include "engine/draw/Display.h"

#include <GLES3/gl3.h>
#include <ctime>

PlayWords::PlayWords(const std::string& line) {
    constexpr const char* Blanks = " \t\r";
    size_t begin = line.find_first_not_of(Blanks);
    while (begin != std::string::npos && line[begin] != '#') {
        size_t end = 0;
        if (line[begin] == '{') {
            const size_t brace = line.rfind('}'); // the last one, since JSON can contain others
            if (brace == std::string::npos || brace < begin) throw PlayError("a brace is not closed");
            end = brace + 1;
            words.push_back(line.substr(begin, end - begin));
        } else if (line[begin] == '"') {
            const size_t quote = line.find('"', begin + 1);
            if (quote == std::string::npos) throw PlayError("a quote is not closed");
            end = quote + 1;
            inQuotes.insert(words.size());
            words.push_back(line.substr(begin + 1, quote - begin - 1));
        } else {
            end = std::min(line.find_first_of(Blanks, begin), line.size());
            words.push_back(line.substr(begin, end - begin));
        }
        begin = line.find_first_not_of(Blanks, end);
    }
}

std::string PlayWords::Word(const char* meaning) {
    if (IsEmpty()) throw PlayError(std::string("this step needs ") + meaning);
    ++next;
    return words[next - 1];
}

double PlayWords::Number(const char* meaning) {
    std::string word = Word(meaning);
    double number = 0;
    if (!ParseNumber(word, number))
        throw PlayError(std::string("expected ") + meaning + ", found '" + word + "'");
    return number;
}

int PlayWords::Choice(const char* meaning, const EnumNames& names) {
    std::string word = Word(meaning);
    if (auto value = names.Find(word)) return *value;
    std::string known;
    for (auto& member : names.All()) known += (known.empty() ? "" : ", ") + std::string(member.name);
    throw PlayError("expected one of " + known + ", found '" + word + "'");
}

bool PlayWords::Skip(const std::string& word) {
    if (IsEmpty() || words[next] != word) return false;
    ++next;
    return true;
}

bool PlayWords::IsPointNext() const {
    const auto isNumber = [this](size_t index) {
        double number;
        return index < words.size() && !inQuotes.contains(index) && ParseNumber(words[index], number);
    };
    return isNumber(next) && isNumber(next + 1);
}

void PlayWords::ExpectEnd() const {
    if (!IsEmpty()) throw PlayError("this step doesn't take '" + words[next] + "'");
}

std::vector<PlayStep>& PlayStep::All() {
    static std::vector<PlayStep> all;
    return all;
}

PlaySteps::PlaySteps(std::initializer_list<PlayStep> steps) {
    auto& all = PlayStep::All();
    const auto first = all.insert(all.end(), steps);
    first->isFirstInFile = true;
}

std::vector<PlayFact>& PlayFact::All() {
    static std::vector<PlayFact> all;
    return all;
}

PlayFacts::PlayFacts(std::initializer_list<PlayFact> facts) {
    PlayFact::All().insert(PlayFact::All().end(), facts);
}

std::string FollowStep(App& app, const std::string& line) {
    PlayWords words(line);
    if (words.IsEmpty()) return "";
    std::string name = words.Word("a step");
    for (const PlayStep& step : PlayStep::All())
        if (step.name == name) {
            std::string answer = step.run(app, words);
            words.ExpectEnd();
            return answer;
        }
    throw PlayError("there is no step '" + name + "'; 'help' lists them all");
}

std::vector<std::string> LoggedErrors::all;
const HandlerId LoggedErrors::listening = Log::Written.Add([](LogKind kind, const std::string& text) {
    if (kind == LogKind::Error || kind == LogKind::Exception) all.push_back(text);
});

bool LoggedErrors::Remove(const std::string& part) {
    return std::erase_if(all, [&](const std::string& text) { return text.find(part) != std::string::npos; });
}

void LoggedErrors::ExpectNone() {
    if (all.empty()) return;
    const std::string first = all.front();
    all.clear();
    throw PlayError("the app has logged an error: " + first);
}

// --- Shared by all steps ---

bool HasWindow() { return !Clock::IsStepped(); }

void RunFor(double seconds) {
    const double end = Clock::UnscaledTime() + seconds;
    while (Clock::UnscaledTime() < end - Clock::Tolerance) MainLoop::RunFrame();
}

void WaitUntil(const std::function<bool()>& holds, const std::string& otherwise, double seconds) {
    const double end = Clock::UnscaledTime() + seconds;
    while (!holds()) {
        if (Clock::UnscaledTime() > end) throw PlayError(otherwise);
        MainLoop::RunFrame();
    }
}

void Settle() {
    const auto isSceneOpen = [] {
        return Scenes::ActiveIndex() > int(SceneIndex::AppStart) && !LoadingScreenManager::I()->IsLoading();
    };
    WaitUntil(isSceneOpen, "no scene has opened within a minute", 60);
}

void ClearScene() {
    Settle();
    for (auto& root : Scenes::Active()->Roots()) root->Destroy();
}

std::string ResourceName(const std::string& file, const std::string& folder) {
    namespace fs = std::filesystem;
    if (!fs::exists(file)) throw PlayError("there is no file " + file);
    return fs::relative(fs::absolute(file), Resources::Folder() / folder).replace_extension();
}

FrameCost MeasureFrame() {
    const int drawCalls = Display::DrawCalls();
    const std::clock_t begin = std::clock();
    MainLoop::RunFrame();
    Display::Draw();
    glFinish(); // waits until the frame has really been drawn, so that its whole cost is measured
    const std::clock_t end = std::clock();
    return {Display::DrawCalls() - drawCalls, double(end - begin) * 1000 / CLOCKS_PER_SEC};
}

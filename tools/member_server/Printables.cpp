#include "tools/member_server/Printables.h"

#include <cstdlib>
#include <map>
#include <set>

namespace fs = std::filesystem;

static const char* const head = R"(<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Games to print</title>
<link rel="stylesheet" href="/content/Styles/Palette.css">
<style>
  @font-face { font-family: Andika; src: url(/content/Fonts/Andika-Regular.ttf); }
  @font-face { font-family: Andika; font-weight: bold; src: url(/content/Fonts/Andika-Bold.ttf); }
  body { max-width: 66rem; margin: auto; padding: 1.5rem; background: var(--paper); color: var(--ink);
         font: 1.1rem/1.45 Andika, sans-serif; }
  h1 { margin: 0; font-size: 2.2rem; }
  h2 { margin: 2.2rem 0 .8rem; font-size: 1.4rem; }
  ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(10.5rem, 1fr)); gap: 1.3rem; margin: 0;
       padding: 0; list-style: none; }
  a, .later { display: block; color: inherit; font-weight: bold; text-align: center; text-decoration: none; }
  img { display: block; width: 100%; margin-bottom: .5rem; border-radius: 1rem; background: var(--white); }
  a img { transition: translate .15s; }
  a:hover img, a:focus img { translate: 0 -.4rem; }
  .new { padding: .1rem .8rem; border-radius: 1rem; background: var(--sun); }
  .later { color: var(--ink-soft); font-weight: normal; }
  .later img { opacity: .35; }
</style>
)";

static std::string EscapeHtml(const std::string& text) {
    std::string escaped;
    for (char letter : text)
        if (std::string_view("<>&\"'").find(letter) == std::string_view::npos)
            escaped += letter;
        else
            escaped += "&#" + std::to_string(int(letter)) + ";";
    return escaped;
}

using Sheets = std::map<int, std::string>; // names of a game's sheets, by the lesson that unlocks each one

static std::map<std::string, Sheets> FindGames(const fs::path& folder) {
    std::map<std::string, Sheets> games;
    if (!exists(folder)) return games;
    for (auto& entry : fs::directory_iterator(folder)) {
        const std::string name = entry.path().stem();
        const size_t space = name.rfind(' ');
        if (entry.path().extension() != ".pdf" || space == name.npos) continue;
        const std::string game = name.substr(0, space);
        const int lesson = std::atoi(name.c_str() + space);
        games[game][lesson] = name;
    }
    return games;
}

// The sheets that are unlocked after this many lessons, newest first, and the next one.
static std::string ListSheets(const Sheets& sheets, int lessons) {
    std::string list = "<ul>\n";
    const auto next = sheets.upper_bound(lessons);
    bool isNewest = true;
    for (auto sheet = std::make_reverse_iterator(next); sheet != sheets.rend(); ++sheet) {
        const std::string path = "/content/Printables/" + sheet->second;
        list += "<li><a href=\"" + path + ".pdf\"><img src=\"" + path + ".png\" alt=\"\">" +
                (isNewest ? "<span class=\"new\">The newest</span>"
                          : "From lesson " + std::to_string(sheet->first)) +
                "</a>\n";
        isNewest = false;
    }
    if (next != sheets.end())
        list += "<li class=\"later\"><img src=\"/content/Printables/" + next->second +
                ".png\" alt=\"\">Comes with lesson " + std::to_string(next->first) + "\n";
    return list + "</ul>\n";
}

std::string Printables::Page(const fs::path& sheets, const nlohmann::ordered_json& child) {
    const int lessons = child.value("currentLessonIndex", 0);
    const std::string name = EscapeHtml(child.value("childsName", ""));
    std::string page = head;
    page += "<h1>" + (name.empty() ? "Games to print" : "Games to print for " + name) + "</h1>\n" +
            "<p>A sheet, a pair of scissors, and somebody to play with. Some games also need crayons, a coin "
            "or a few buttons.</p>\n";
    const auto games = FindGames(sheets);
    std::set<std::pair<int, std::string>> inOrder; // by the lesson that unlocks a game's first sheet
    for (auto& [game, gameSheets] : games) inOrder.emplace(gameSheets.begin()->first, game);
    for (auto& [firstLesson, game] : inOrder)
        page += "<h2>" + game + "</h2>\n" + ListSheets(games.at(game), lessons);
    return page + "</html>\n";
}

#include "tests/tools/Program.h"

#include <algorithm>
#include <cairo.h>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <iterator>
#include <map>
#include <set>
#include <sndfile.hh>
#include <sstream>
#include <vector>

namespace fs = std::filesystem;

// A folder with sources, and the program that builds them.
class ContentBuild : public testing::Test {
protected:
    fs::path folder = fs::path(testing::TempDir()) / ("content" + std::to_string(getpid()));

    ContentBuild() {
        fs::create_directories(folder);
        ChangeProgram();
    }
    ~ContentBuild() override { fs::remove_all(folder); }

    void ChangeProgram() const { std::ofstream(folder / "program") << "changed"; }

    void Write(const fs::path& file, std::string_view text) const {
        fs::create_directories((folder / "in" / file).parent_path());
        std::ofstream(folder / "in" / file) << text;
    }

    // Returns the program's output, and whether it succeeded.
    std::pair<std::string, bool> Build() const {
        std::string paths;
        for (const char* path : {"in", "out"}) paths += " " + (folder / path).string();
        auto [text, result] =
            RunProgram(CONTENT_BUILD, paths + " --program " + (folder / "program").string());
        return {text, result == 0};
    }

    static uint32_t ColorOf(cairo_surface_t* picture, int x, int y) {
        auto row = cairo_image_surface_get_data(picture) + y * cairo_image_surface_get_stride(picture);
        return reinterpret_cast<uint32_t*>(row)[x] & 0xffffff;
    }

    bool IsThere(const fs::path& product) const { return fs::exists(folder / "out" / product); }

    // Writes a soft tone in place of a human voice.
    void Record(const char* file, double seconds, int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16,
                int channels = 2, int rate = 44100) const {
        std::vector<float> tone(size_t(seconds * rate * channels));
        for (size_t i = 0; i < tone.size(); ++i) tone[i] = float(i / size_t(50 * channels) % 2) * 0.02f;
        fs::create_directories(folder / "in/Recordings");
        SndfileHandle(folder / "in/Recordings" / file, SFM_WRITE, format, channels, rate)
            .write(tone.data(), sf_count_t(tone.size()));
    }

    struct Heard {
        std::vector<float> samples;
        int rate;
        double Seconds() const { return double(samples.size()) / rate; }
        // The loudness between two points in time.
        double Loudness(double from, double to) const {
            double power = 0;
            const auto begin = size_t(from * rate), end = size_t(to * rate);
            for (size_t i = begin; i < end; ++i) power += samples.at(i) * samples[i];
            return std::sqrt(power / double(end - begin));
        }
    };
    Heard Hear(const std::string& product) const {
        SndfileHandle sound((folder / "out" / product).string());
        Heard heard{std::vector<float>(size_t(sound.frames())), sound.samplerate()};
        sound.readf(heard.samples.data(), sound.frames());
        return heard;
    }
};

TEST_F(ContentBuild, DrawsPicturesFromSharedColorsAndShapes) {
    Write("Styles/Palette.css",
          "/* --sun: #111; */ :root { --sun: #ffcc00; --sky: #0080ff; --leaf: #00ff00; --coral: #ff0000; "
          "--house: var(--sky); }");
    Write("Shapes/Dot.svg", R"(<svg xmlns='http://www.w3.org/2000/svg'>
        <defs><linearGradient id='plain'><stop stop-color='var(--dot, var(--sun))'/></linearGradient></defs>
        <rect id='dot' width='10' height='10' fill='url(#plain)'/>
        <g id='pair'><use href='#dot'/><use href='#var(--shape, dot)' x='var(--right, 10)' style='--dot: var(--coral)'/></g>
    </svg>)");
    Write("A b/[c].svg", R"(<svg xmlns='http://www.w3.org/2000/svg' width='20' height='30' data-scale='2'>
        <rect width='20' height='30' style='fill: var(--house)'/>
        <use href='../Shapes/Dot.svg#pair'/>
        <g style='--dot: var(--leaf)'><use href='../Shapes/Dot.svg#pair' transform='translate(var(--x, 0) 10)'/></g>
    </svg>)");
    Write("Sky.xml", "<Camera background='var(--house)'/>");
    auto [said, isWhole] = Build();
    ASSERT_TRUE(isWhole) << said;
    EXPECT_FALSE(IsThere("Shapes"));
    std::string document;
    std::getline(std::ifstream(folder / "out/Sky.xml"), document);
    EXPECT_EQ(document, "<Camera background='#0080ff'/>");

    cairo_surface_t* picture = cairo_image_surface_create_from_png((folder / "out/A b/[c].png").c_str());
    EXPECT_EQ(cairo_image_surface_get_width(picture), 40);
    EXPECT_EQ(cairo_image_surface_get_height(picture), 60);
    auto color = [&](int x, int y) { return ColorOf(picture, x, y); };
    EXPECT_EQ(color(10, 10), 0xffcc00u);
    EXPECT_EQ(color(30, 10), 0xff0000u);
    EXPECT_EQ(color(10, 30), 0x00ff00u);
    EXPECT_EQ(color(30, 30), 0xff0000u);
    EXPECT_EQ(color(20, 50), 0x0080ffu);
    cairo_surface_destroy(picture);
}

TEST_F(ContentBuild, MakesAllOfALetterFromOnePath) {
    Write("Letters/Shapes/Letters.svg", R"(<svg xmlns='http://www.w3.org/2000/svg'>
        <path id='i' d='M0 -60 L0 -20 L0 -40 C20 -40 40 -30 40 -20 M0 -90 L0 -88'/>
        <path id='I' d='M0 -100 L0 0'/></svg>)");
    Write("Letters/Shapes/Traced.xml", "<Letter name='var(--letter)'>var(--strokes)</Letter>");
    Write("Letters/Shapes/Dashed.svg",
          "<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'><path d='var(--line)'/></svg>");
    auto [said, isWhole] = Build();
    ASSERT_TRUE(isWhole) << said;
    std::string letter;
    std::getline(std::ifstream(folder / "out/UI/Tracing/New/Trace_lc_i.xml"), letter);
    EXPECT_EQ(letter,
              "<Letter name='i'><Line Start='0 3' End='0 1'/>"
              "<Line ShouldContinue='true' Start='0 1' End='0 2'/>"
              "<Curve ShouldContinue='true' Start='0 2' StartTangent='1 2' EndTangent='2 1.5' End='2 1'/>"
              "<Line TreatAsDot='true' Start='0 4.5' End='0 4.4'/></Letter>");
    EXPECT_TRUE(IsThere("UI/Tracing/New/Trace_uc_I.xml"));
    for (const char* name : {"letter--lc-i.png", "letter--uc-i.png"})
        EXPECT_TRUE(IsThere(fs::path("UI/Tracing/Freehand Dashed Letters") / name));

    Write("Letters/Shapes/Character.xml",
          "<Eye at='var(--left-eye)' leg='var(--right-leg)' hue='var(--hue)'/>");
    Write("Styles/Palette.css", ":root { --sun: #ffcc00; }");
    const std::string somebody =
        "<Characters><i eyes='-10 -88 10 -88' arms='0 0 0 0' legs='-5 5' hue='sun'/>";
    Write("Letters/Shapes/Characters.xml",
          somebody + "<I eyes='0 -100' arms='0 0 0 0' legs='0 0' hue='sun'/></Characters>");
    EXPECT_NE(Build().first.find("Characters.xml:1: I needs 4 numbers for its eyes"), std::string::npos);
    Write("Letters/Shapes/Characters.xml",
          somebody + "<I eyes='0 -100 0 -100' arms='0 0 0 0' legs='0 0' hue='sun'/></Characters>");
    Build();
    std::getline(std::ifstream(folder / "out/Prefabs/Letters/lc_i.xml"), letter);
    EXPECT_EQ(letter,
              "<Eye at='-0.5 4.8' leg='0.25 0.75' hue='#ffcc00'/>"); // the letter floats 20 above its line

    // The ship's path is split where the line turns sharply, and a dot is a single checkpoint.
    Write("Letters/Shapes/Flown.xml", "<Ways>var(--flights)</Ways>");
    Build();
    std::getline(std::ifstream(folder / "out/Minigames/Space Trace/Letters/lc_i.xml"), letter);
    std::string checkpoints;
    for (size_t at = 0; (at = letter.find("template='", at)) != letter.npos; ++at)
        checkpoints += letter.compare(at + 32, 6, "Stroke") == 0 ? '|' : '.';
    EXPECT_EQ(checkpoints, "|...|..|...|.");

    Write("Letters/Shapes/Letters.svg", "<svg>\n<path id='i' d='M0 0 Q1 1 2 2'/></svg>");
    EXPECT_NE(Build().first.find("Letters.svg:2: a path has no 'Q' here"), std::string::npos);
}

TEST_F(ContentBuild, LaysOutTheMapsRegions) {
    Write("Data/Curriculum.xml",
          "<LessonSequenceSO><LessonSO region='Sea'/><LessonSO/><LessonSO region='Wood'/>"
          "</LessonSequenceSO>");
    Write("Map/Props/Boat.xml", "<Object/>");
    auto write = [&](const std::string& path, const std::string& dots) {
        Write("Map/Regions/Sea.svg",
              "<svg xmlns='http://www.w3.org/2000/svg' width='820' height='100'>\n<defs>" + path + dots +
                  "</defs></svg>");
    };
    auto line = [](const std::string& way) { return "<path id='path' d='" + way + "'/>"; };
    auto dot = [](const std::string& kind, const std::string& place) {
        return "<circle class='" + kind + "' " + place + "/>";
    };
    const std::string road = line("M0 60 C100 60 200 60 300 60"),
                      boat = dot("prop", "data-prop='Boat' cx='20' cy='40'");

    Write("Map/Regions/Wood.svg",
          "<svg xmlns='http://www.w3.org/2000/svg' width='820' height='100'>" + road + "</svg>");
    write(road, dot("friend", "cx='100' cy='40'") + boat);
    Build();
    std::string region;
    std::getline(std::ifstream(folder / "out/Map/Regions/Sea.xml"), region);
    EXPECT_TRUE(region.starts_with("<MapRegion size=\"41 5\"><path><Point>0.000 2.000</Point>")) << region;
    EXPECT_TRUE(region.ends_with(
        "<friends><Point>5.000 3.000</Point></friends>"
        "<props><MapProp prop=\"Map/Props/Boat\" place=\"1.000 3.000\"/></props></MapRegion>"))
        << region;
    fs::remove(folder / "in/Map/Props/Boat.xml");
    EXPECT_NE(Build().first.find("there is no prop 'Boat'"), std::string::npos);

    const struct {
        std::string path, dots, complaint;
    } faults[] = {
        {"", "", "a region has one path"},
        {road + road, "", "a region has one path"},
        {line(""), "", "the path is empty"},
        {line("M0 0 L9 9"), "", "the path is one line"},
        {line("M0 60 C100 60 200 60 300 60 M0 0 C1 1 2 2 3 3"), "", "the path is one line"},
        {line("M0 60 C20 60 40 60 60 60"), "", "too short or too narrow for 2 lessons: stones 1 and 2 touch"},
        {road, dot("friend", "cx='100' cy='90'"), "the friend at 100 90 stands in the way"},
        {road, dot("friend", "cx='99' cy='30'") + dot("friend", "cx='100' cy='30'"),
         "the friend at 100 30 stands where another one does"},
        {road, dot("prop", "data-prop='Ship' cx='20' cy='40'"), "there is no prop 'Ship'"},
    };
    for (auto& fault : faults) {
        write(fault.path, fault.dots);
        EXPECT_NE(Build().first.find(fault.complaint), std::string::npos) << fault.complaint;
    }
}

TEST_F(ContentBuild, CutsFiguresIntoParts) {
    auto write = [&](const std::string& moves) {
        Write(
            "Figures/Clown.figure",
            R"(<svg xmlns='http://www.w3.org/2000/svg' width='80' height='100' viewBox='-40 -100 80 100' data-scale='1'>
<look name='Red' style='--coat: #ff0000'/><look name='Blue' style='--coat: #0000ff'/>)" +
                moves + R"(
            <g data-part='Body' transform='translate(0 -20)'>
              <g data-part='Arm' transform='translate(20 -20)'><rect width='10' height='20' fill='#00ff00'/></g>
              <rect x='-20' y='-40' width='40' height='40' fill='var(--coat)'/>
              <g data-mood='glad'><rect width='2' height='2'/></g><g data-mood='sad'><rect width='2' height='2'/></g>
              <g data-if='hasHat'><rect y='-50' width='10' height='10'/></g>
            </g></svg>)");
    };
    auto read = [&](const char* product) {
        std::string text;
        std::getline(std::ifstream(folder / "out/Figures" / product), text);
        return text;
    };
    auto expect = [](const std::string& text, std::initializer_list<const char*> parts) {
        size_t at = 0;
        for (const char* part : parts) {
            at = text.find(part, at);
            ASSERT_NE(at, text.npos) << part << " in its place in " << text;
        }
    };
    write("<move name='rest' loops='true'/><move name='wave' on='triggerWave'>"
          "<Arm y='0.5! -20' turn='0 0, 1 90'/><Body mood='0.5 sad'/></move>");
    auto [said, isWhole] = Build();
    ASSERT_TRUE(isWhole) << said;
    expect(read("Clown.xml"),
           {"size=\"4.000 5.000\" center=\"0.0000 2.5000\"",
            R"(<Look name="Red" parts="Figures/Clown/Red"/>)", R"(<Switch name="hasHat" part="hasHat 1"/>)",
            R"(value="PositionY"><Key time="0" value="0" in="0" out="0"/><Key time="0.5" value="1" in="4")",
            R"(value="Rotation")", R"(<Key time="1" value="-90")", R"(object="Body glad")",
            R"(<State clip="rest"/><State clip="wave" on="triggerWave" next="rest"/>)"});
    expect(read("Clown/Blue.xml"),
           {R"(name="Body" position="0.0000 1.0000")", R"(order="1")",
            R"(name="Arm" position="1.0000 1.0000")", R"(sprite="Figures/Clown/Blue")",
            R"(size="0.6000 1.1000" order="0")", R"(name="Body sad")", R"(active="false")"});

    cairo_surface_t* sheet =
        cairo_image_surface_create_from_png((folder / "out/Figures/Clown/Blue.png").c_str());
    EXPECT_EQ(ColorOf(sheet, 20, 20), 0x0000ffu) << "the largest comes first";
    cairo_surface_destroy(sheet);

    for (auto& [moves, complaint] : std::map<std::string, std::string>{
             {"<move name='a'><Leg turn='0 1'/></move>", "Clown.figure:2: there is no part 'Leg'"},
             {"<move name='a'><Arm spin='0 1'/></move>", "a part has no 'spin' to move"},
             {"<move name='a'><Arm turn='0 1, 0 2'/></move>", "'0' isn't a time after the previous one"},
             {"<move name='a'><Arm turn='soon'/></move>", "'soon' isn't a time with a value"},
             {"<move name='a'><Body mood='0 cross'/></move>", "Body has no mood 'cross'"},
             {"<move name='a' then='b'/>", "there is no move 'b'"},
             {"<rect data-if='hasHat'/>", "Clown.figure:2: a part is a group: put the <rect> into a <g>"}}) {
        write(moves);
        EXPECT_NE(Build().first.find(complaint), std::string::npos) << complaint;
    }
}

TEST_F(ContentBuild, ShowsThePicturesOfAFolderSideBySide) {
    Write("Book/1.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='90' height='90'>"
                        "<rect width='90' height='90' fill='#ff0000'/></svg>");
    Write("Book/2.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='20' height='20'>"
                        "<rect width='20' height='20' fill='#0000ff'/></svg>");
    Write("Book/Notes.txt", "no picture");
    const auto sheet = (folder / "sheet.png").string();
    auto [said, result] =
        RunProgram(CONTENT_BUILD, "--picture " + (folder / "in/Book").string() + " " + sheet);
    ASSERT_EQ(result, 0) << said;
    cairo_surface_t* picture = cairo_image_surface_create_from_png(sheet.c_str());
    EXPECT_EQ(ColorOf(picture, 180, 180), 0xff0000u);
    EXPECT_EQ(ColorOf(picture, 540, 180), 0x0000ffu);
    cairo_surface_destroy(picture);
}

TEST_F(ContentBuild, DrawsFilms) {
    Write("Curtain.film", R"(<svg xmlns='http://www.w3.org/2000/svg' width='64' height='32' data-seconds='1'>
        <rect width='64' height='32' fill='white'/><rect width='at(0 0, 1! 128)' height='32'/>
    </svg>)");
    ASSERT_TRUE(Build().second);
    const auto film = (folder / "out/Curtain.mp4").string(), moment = (folder / "moment.png").string();
    ASSERT_EQ(system(("ffmpeg -v error -ss 0.5 -i " + film + " -frames:v 1 " + moment).c_str()), 0);
    cairo_surface_t* picture = cairo_image_surface_create_from_png(moment.c_str());
    EXPECT_LT(ColorOf(picture, 80, 48), 0x202020u);
    EXPECT_GT(ColorOf(picture, 112, 48), 0xe0e0e0u);
    cairo_surface_destroy(picture);
}

TEST_F(ContentBuild, AFailedFilmLeavesNoSoundFilesBehind) {
    Write("Curtain.film", R"(<svg xmlns='http://www.w3.org/2000/svg' width='64' height='32' data-seconds='1'
        data-sound='Missing.tune'><say>The curtain!</say></svg>)");
    const auto [said, isWhole] = Build();
    EXPECT_FALSE(isWhole);
    EXPECT_NE(said.find("Missing.tune"), said.npos) << said;
    for (auto& entry : fs::directory_iterator(folder / "out"))
        EXPECT_NE(entry.path().extension(), ".ogg") << entry.path();
}

TEST_F(ContentBuild, ATextIsHeardAsSoonAsItIsRecordedAndAPersonsVoiceComesFirst) {
    fs::create_directories(folder / "in/Recordings");
    Write("Words.voices", "word: say\nline: Say it!");
    const auto [said, isWhole] = Build();
    EXPECT_TRUE(isWhole);
    EXPECT_NE(said.find("Words.voices:2: nobody has recorded \"Say it!\"; ./record will"), said.npos) << said;
    EXPECT_EQ(Hear("line.ogg").Loudness(0, 0.2), 0);

    Record("say-it.opus", 0.5, SF_FORMAT_OGG | SF_FORMAT_OPUS, 1, 24000);
    EXPECT_EQ(Build().first.find("Say it!"), said.npos);
    EXPECT_NEAR(Hear("line.ogg").Seconds(), 0.5, 0.05);
    EXPECT_NEAR(Hear("line.ogg").Loudness(0.1, 0.4), 0.2, 0.05);

    Record("say-it.wav", 1);
    Record("say-itt.wav", 1);
    const std::string unsaid = Build().first;
    EXPECT_NE(unsaid.find("say-itt.wav: nobody says 'say-itt', but 'say-it'\n"), unsaid.npos) << unsaid;
    EXPECT_NEAR(Hear("line.ogg").Seconds(), 1, 0.05);
}

TEST_F(ContentBuild, ARecordingGoesOnlyWithItsText) {
    Write("Lessons/Data/Lesson 1.xml",
          "<LessonData><Slide voice=\"One!\"/>\n<Slide voic=\"Two!\"/></LessonData>");
    Write("Sun.film", "<svg>\n<sya id=\"four\">Three!</sya></svg>");
    for (auto file : {"one.opus", "two.opus", "three.opus", "four.opus", "five.wav"}) Record(file, 0.1);
    const auto [said, failed] = RunProgram(CONTENT_BUILD, "--unsaid " + (folder / "in").string());
    EXPECT_FALSE(failed);
    for (auto line : {"Lesson 1.xml:2: nothing says \"Two!\" here",
                      "Sun.film:2: nothing says \"Three!\" here", "Recordings/four.opus\n"})
        EXPECT_NE(said.find(line), said.npos) << line << " in\n" << said;
    EXPECT_EQ(std::ranges::count(said, '\n'), 3) << said;
}

TEST_F(ContentBuild, EverythingThatIsSaidIsRecorded) {
    std::set<std::string> recorded;
    for (auto& file : fs::directory_iterator("content/Recordings")) recorded.insert(file.path().stem());
    const auto [texts, failed] = RunProgram(CONTENT_BUILD, "--texts content");
    ASSERT_FALSE(failed) << texts;
    EXPECT_GT(std::ranges::count(texts, '\n'), 0);
    std::istringstream lines(texts);
    for (std::string line; std::getline(lines, line);)
        EXPECT_TRUE(recorded.contains(line.substr(0, line.find('\t')))) << line << ": ./record will";
}

TEST_F(ContentBuild, ListsWhatIsSaidBesideWhatCantBeRead) {
    Write("A.voices", "cat: A cat!\ndog\nhen: A hen!\n");
    Write("B.voices", ": Who said that?\n");
    Write("Sun.film", "<svg>\n<say>The sun!</say>\n<say>And the moon!</svg>");
    Write("Lessons/Data/Lesson 1.xml", "<LessonData>\n<Slide voice='Lost'>\n</LessonData>");
    const auto [said, failed] = RunProgram(CONTENT_BUILD, "--texts " + (folder / "in").string());
    EXPECT_TRUE(failed); // otherwise, ./record would delete the recordings of texts missing here
    for (const char* line :
         {"a-cat\tA cat!\t", "A.voices:1\n", "a-hen\tA hen!\t", "A.voices:3\n",
          "A.voices:2: a line is \"name: text\"\n", "B.voices:1: a line is \"name: text\"\n",
          "Sun.film:3: <say> isn't closed", "Lesson 1.xml:2: <Slide> isn't closed"})
        EXPECT_NE(said.find(line), said.npos) << line << " in\n" << said;
}

TEST_F(ContentBuild, PlaysTunes) {
    Write("A.tune", "# two notes with a rest between them\ntempo: 60\nflute: A4 - A5:0.5\n");
    ASSERT_TRUE(Build().second);
    const Heard tune = Hear("A.ogg");
    auto pitchAt = [&](double second) {
        int waves = 0;
        bool isUp = false;
        for (int i = 0; i < tune.rate / 10; ++i) {
            float sample = tune.samples[size_t(second * tune.rate) + size_t(i)];
            if (std::abs(sample) < 0.1f || isUp == (sample > 0)) continue;
            isUp = !isUp;
            waves += isUp;
        }
        return waves * 10;
    };
    EXPECT_NEAR(pitchAt(0.5), 440, 10);
    EXPECT_EQ(pitchAt(1.8), 0);
    EXPECT_NEAR(pitchAt(2.2), 880, 10);
    EXPECT_NEAR(tune.Seconds(), 2.85, 0.1);
}

TEST_F(ContentBuild, MusicThatRepeatsIsAsLongAsItsBeatsAndRingsOnAtItsBeginning) {
    Write("A.tune", "loop: yes\ntempo: 120\nbell: - - - C5\n");
    ASSERT_TRUE(Build().second);
    const Heard tune = Hear("A.ogg");
    EXPECT_EQ(tune.samples.size(), size_t(2 * tune.rate));
    EXPECT_GT(tune.Loudness(0, 0.1), 2 * tune.Loudness(0.4, 0.5));
}

TEST_F(ContentBuild, MakesOnlyWhatHasChanged) {
    const char* eye = "<svg><circle id='eye' r='4'/></svg>";
    Write("Styles/Palette.css", ":root { --ink: black; }");
    Write("Shapes/Eye.svg", eye);
    Write(
        "Face.svg",
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><use href="Shapes/Eye.svg#eye"/></svg>)");
    Write("Words.voices", "cat: cat\nsss: hiss\n");
    for (const char* recording : {"cat.wav", "cats.wav", "hiss.wav"}) Record(recording, 0.1);
    Write("Old/Note.txt", "old");
    auto remove = [&](const char* file) { fs::remove(folder / "in" / file); };

    const std::pair<std::function<void()>, std::string> steps[] = {
        {[] {}, "Content: 5 made, 0 removed, 0 broken\n"},
        {[] {}, ""},
        {[&] { Write("Shapes/Eye.svg", eye); }, "Content: 1 made, 0 removed, 0 broken\n"},
        {[&] { Write("Styles/Palette.css", ":root { --ink: navy; }"); },
         "Content: 2 made, 0 removed, 0 broken\n"},
        {[&] { Write("Words.voices", "cat: cats\nsss: hiss\n"); }, "Content: 1 made, 0 removed, 0 broken\n"},
        {[&] { Record("cats.wav", 0.2); }, "Content: 1 made, 0 removed, 0 broken\n"},
        {[&] { fs::copy(folder / "out/cat.ogg", folder / "in/sss.ogg"); },
         "Content: 1 made, 0 removed, 0 broken\n"},
        {[&] { remove("sss.ogg"); }, "Content: 1 made, 0 removed, 0 broken\n"},
        {[&] { remove("Old/Note.txt"); }, "Content: 0 made, 1 removed, 0 broken\n"},
        {[&] { remove("Words.voices"); }, "Content: 0 made, 2 removed, 0 broken\n"},
        {[&] { ChangeProgram(); }, "Content: 2 made, 0 removed, 0 broken\n"},
    };
    for (int step = 0; auto& [change, said] : steps) {
        SCOPED_TRACE(++step);
        change();
        const auto [text, isWhole] = Build();
        EXPECT_TRUE(isWhole);
        EXPECT_EQ(text.substr(std::min(text.find("Content:"), text.size())), said);
    }
    EXPECT_FALSE(IsThere("Old"));
    EXPECT_TRUE(IsThere("Face.png"));
}

TEST_F(ContentBuild, PrintsHowFarItIs) {
    for (int i = 0; i < 100; ++i) Write(std::to_string(i) + ".txt", "a note");
    std::string said;
    for (int tenth = 10; tenth < 100; tenth += 10) said += "Content: " + std::to_string(tenth) + " %\n";
    EXPECT_EQ(Build().first, said + "Content: 100 made, 0 removed, 0 broken\n");
}

TEST_F(ContentBuild, ACopyLeavesTheOriginalAlone) {
    Write("Note.txt", "old");
    Build();
    const fs::path original = std::exchange(folder, folder.string() + "-copy");
    fs::copy(original, folder, fs::copy_options::recursive);
    fs::remove(folder / "in/Note.txt");
    Build();
    EXPECT_FALSE(IsThere("Note.txt"));
    EXPECT_TRUE(fs::exists(original / "out/Note.txt"));
    fs::remove_all(original);
}

TEST_F(ContentBuild, NamesWhatIsBroken) {
    Write("Styles/Palette.css", ":root { --sun: #ffcc00; --sea: var(--sun) var(--sea); }");
    Write("Books/A Hat.xml", "<BookDataObjectSO id='14'/>");
    Write("Shapes/Min.svg",
          "<svg><g id='min'><use href='#var(--pose, stand)'/></g><g id='stand'/><g id='run'/></svg>");
    const std::string min = (folder / "in/Shapes/Min.svg").string();
    const struct {
        std::string file, text, message;
    } cases[] = {
        {"A.svg", "<svg>\n<g fill='var(--nose)'/>\n</svg>", "A.svg:2: there is no variable --nose"},
        {"A.svg", "<svg>\n\n<use href='B.svg#x'/></svg>", "A.svg:3: there is no "},
        {"A.svg", "<svg><use\n href='#x'/></svg>", "has no 'x'"},
        {"A.svg", "<svg>\n\n<use href='Shapes/Min.svg#min' style='--pose: rnu'/></svg>",
         "A.svg:3: " + min + " has no 'rnu', but 'run'"},
        {"A.svg", "<svg>\n<g fil='none'/></svg>", "A.svg:2: <g> has no 'fil', but 'fill'"},
        {"A.svg", "<svg>\n<g fill='#ff0000'/></svg>", "A.svg:2: #ff0000 isn't one of the app's colors"},
        {"A.svg", "<svg>\n<g style='--nose: #f00' fill='var(--nose)'/></svg>",
         "A.svg:2: #f00 isn't one of the app's colors"},
        {"A.svg", "<svg>\n<g id='x'><use href='#x'/></g></svg>", "A.svg:2: the shape uses itself"},
        {"A.svg", "<svg xmlns='http://www.w3.org/2000/svg'/>",
         "A.svg: the picture needs a width and a height"},
        {"A.film", "<svg>\n<g x='at(0 1, 2)'/></svg>", "A.film:2: at(0 1, 2): each key is a time and "},
        {"A.film", "<svg>\n<say id='moose'>A moose!</say>\n\n<g id='moose'/></svg>",
         "A.film:4: \"moose\" is a spoken line; a shape needs another name"},
        {"A.film", "<svg>\n<say>A moose!\n<g/></svg>", "A.film:2: <say> isn't closed"},
        {"A.film", "<svg>\n<sya>A moose!</sya></svg>", "A.film:2: there is no element 'sya', but 'say'"},
        {"A.xml", "<Object>\n<Child>\n</Object>", "A.xml:2: <Child> isn't closed"},
        {"A.xml", "<Object>\n<!-- <A> --><Child a='>'/>\n</Objct>", "A.xml:3: </Objct> closes nothing"},
        {"Books/My Hat.xml", "<BookDataObjectSO\n id='14'/>",
         "My Hat.xml:2: the id 14 belongs to A Hat; 15 is "},
        {"A.xml", "<A\n b='var(--nose)'/>", "A.xml:2: there is no variable --nose"},
        {"A.xml", "<A\n b='var(--sea)'/>", "A.xml:2: the variable --sea refers to itself"},
        {"Styles/Parts/A.css", "", "Styles has @import \"Parts/A.css\""},
        {"A.json", "{\n\"a\": 1,\n}", "A.json:3: "},
        {"A.voices", "cat: cat\ndog\n", "A.voices:2: a line is \"name: text\""},
        {"A.voices", "cat: cat\ncat: dog\n", "A.voices: makes cat.ogg, as does "},
        {"A.tune", "tempo: 60\nbell: C5 H5\n", "A.tune:2: \"H5\" isn't a note"},
        {"A.tune", "harp: C5\n", "A.tune:1: there is no instrument \"harp\""},
        {"A.wav", "RIFF", "A.wav: "},
        {"A.xlm", "", "A.xlm: this kind of file has no use in the content"},
    };
    Write("Whole.txt", "whole");
    for (auto& [file, text, message] : cases) {
        Write(file, text);
        auto [said, isWhole] = Build();
        EXPECT_FALSE(isWhole) << text;
        EXPECT_NE(said.find(message), said.npos) << said;
        fs::remove(folder / "in" / file);
    }
    EXPECT_TRUE(Build().second);
    EXPECT_TRUE(IsThere("Whole.txt"));
}

TEST_F(ContentBuild, ReadsTheCurriculumAsAChildWould) {
    const std::map<std::string, std::string> whole = {
        {"Data/Curriculum.xml", "<LessonSequenceSO>\n<LessonSO id='1' sound='m a'/>\n"
                                "<LessonSO id='2' sound='t' words='mat' sight='the' book='Books/Mat'/>\n"
                                "</LessonSequenceSO>"},
        {"Books/Mat.xml", "<BookDataObjectSO>\n<Page>[The] mat, &lt;child>!</Page></BookDataObjectSO>"},
        {"Lessons/Data/Lesson 1.xml",
         "<LessonData>\n<NewLetter skills='m'>\n<NewLetter><Slide voice='Say it!'><SoundSlider "
         "letters='m'/></Slide>"
         "</NewLetter>\n<SoundSlider sliders='am' say='[mmm]' hint='Hum'/></NewLetter>\n<Spelling>"
         "<Spelling word='am' extra='m'/></Spelling></LessonData>"},
        {"PlacementAssessment/First.xml", "<PlacementAssessmentEndScreenSo placementLessonIndex='1'/>"},
        {"Letters/LetterSounds/Letters.voices", "LetterSound_mmm: [[m]]"},
        {"Sounds/Words/Words.voices", "VO_am_1: am\nVO_mat_1: mat\nVO_the_1: the"},
        {"Sfx/Sfx.voices", "Correct: yes\nIncorrect: no\nDing: ding"},
    };
    const struct {
        std::string file, from, to, message;
    } cases[] = {
        {"Data/Curriculum.xml", "sound='t'", "sound='t (zh)'", "Curriculum.xml:3: there is no sound '(zh)'"},
        {"Data/Curriculum.xml", "id='2'", "id='1' about='Two'",
         "Curriculum.xml:3: lesson 1 has the id 1 as well"},
        {"Data/Curriculum.xml", "Books/Mat", "Books/Hat", "Curriculum.xml:3: there is no 'Books/Hat'"},
        {"Data/Curriculum.xml", "book=", "game=", "Curriculum.xml:3: there is no game 'Books/Mat'"},
        {"Data/Curriculum.xml", "sound='m a'", "sound='m a' videos='Hum'",
         "Curriculum.xml:2: there is no 'Hum' here"},
        {"Data/Curriculum.xml", "sound='m a'", "sond='m a'",
         "Curriculum.xml:2: 'LessonSO' has no 'sond', but 'sound'"},
        {"Data/Curriculum.xml", "sound='m a'", "sound='m a' region='Medow'",
         "Curriculum.xml:2: there is no region 'Medow' in Map/Regions"},
        {"Data/Curriculum.xml", "sound='m a'", "sound='m a' words='at'",
         "Curriculum.xml:2: 'at' in lesson 1 needs t, which is taught in lesson 2"},
        {"Books/Mat.xml", "mat", "ma{tt}", "Mat.xml:2: 'ma{tt},' needs {tt}, which is never taught"},
        {"Books/Mat.xml", "[The]", "[The", "Mat.xml:2: '[The' has a mistake in its marks"},
        {"Books/Mat.xml", "[The]", "The", "'th'; as a sight word, it's [the]"},
        {"Books/Mat.xml", "mat", "oat", "Mat.xml:2: 'oat,' needs marks around 'oa'"},
        {"Books/Mat.xml", "mat", "mate", "Mat.xml:2: 'mate,' needs a mark for its last e"},
        {"Books/Mat.xml", "mat", "/ mat", "Mat.xml:2: a slider can't end with 'the'"},
        {"Books/Mat.xml", "mat", "mat mat mat mat mat mat mat mat mat mat",
         "Mat.xml:2: a page has room for 12 lines"},
        {"Lessons/Data/Lesson 1.xml", "sliders='am'", "sliders='am [the]'",
         "Lesson 1.xml:4: '[the]' in lesson 1"},
        {"Lessons/Data/Lesson 1.xml", "letters='m'", "letters='t'",
         "Lesson 1.xml:3: 't' in lesson 1 needs t, which is taught in lesson 2"},
        {"Lessons/Data/Lesson 1.xml", "[mmm]", "[mom]", "Lesson 1.xml:4: '[mom]' has a mistake in its marks"},
        {"Lessons/Data/Lesson 1.xml", "Hum", "{child}",
         "Lesson 1.xml:4: '{child}' cannot name the child here"},
        {"Lessons/Data/Lesson 1.xml", "Hum", "For {name}",
         "Lesson 1.xml:4: there is no placeholder '{name}'"},
        {"Lessons/Data/Lesson 1.xml", "<SoundSlider sliders", "<TracingAndWriting sliders",
         "Lesson 1.xml:4: '[mmm]' cannot play a sound here"},
        {"Lessons/Data/Lesson 1.xml", "<LessonData>", "<LessonData><Speling/>",
         "Lesson 1.xml:1: there is no 'Speling' here"},
        {"Lessons/Data/Lesson 1.xml", "<Spelling word", "<Speling word",
         "Lesson 1.xml:5: there is no page 'Speling'"},
        {"Lessons/Data/Lesson 1.xml", "hint", "hnt", "Lesson 1.xml:4: 'SoundSlider' has no 'hnt'"},
        {"Lessons/Data/Lesson 1.xml", "hint", "tooltip", "Lesson 1.xml:4: there is no 'Hum' here"},
        {"Lessons/Data/Lesson 1.xml", "<Spelling word='am' extra='m'/>", "",
         "Lesson 1.xml:5: 'Spelling' has no pages"},
        {"Lessons/Data/Lesson 1.xml", "<Spelling word='am' extra='m'/>", "<Writing letters='m'/>",
         "Lesson 1.xml:5: 'Writing' would show an empty page"},
        {"Lessons/Data/Lesson 1.xml", "<Spelling word='am' extra='m'/>",
         "<ComprehensionQuestion book='Books/Mat' question='Who?'/>",
         "Lesson 1.xml:5: no lesson has brought 'Books/Mat' by then"},
        {"Lessons/Data/Lesson 1.xml", "extra='m'", "", "Lesson 1.xml:5: 'am' needs an extra letter"},
        {"Lessons/Data/Lesson 1.xml", "<Spelling word='am' extra='m'/>",
         "<ComprehensionMatchWord words='am'/>",
         "Lesson 1.xml:5: a picture needs 2 to 4 words to choose from"},
        {"Sounds/Words/Words.voices", "VO_am_1", "VO_am",
         "Lesson 1.xml:5: there is no sound 'Sounds/Words/VO_am_1'"},
        {"Sounds/Words/Words.voices", "VO_mat_1", "VO_mat", "Curriculum.xml:3: there is no voice for 'mat'"},
        {"Lessons/Data/Lesson 1.xml", "skills='m'", "skills='a'",
         "Lesson 1.xml:1: nothing presents the new sound m"},
        {"Lessons/Data/Lesson 1.xml", "skills='m'", "skills='m,s'",
         "Lesson 1.xml:2: no page has the sound 's'"},
        {"Data/Curriculum.xml", "sound='t'", "sound='t a* y*' words='ma*ty*'", // as in "happy", not "my"
         "Curriculum.xml:3: 'ma*ty*' needs -y*, which is never taught"},
        {"Data/Curriculum.xml", "sound='m a'/>",
         "sound='m a'><Task lessonIndex='0' taskIndex='1' taskType='Rhyming'/></LessonSO>",
         "Curriculum.xml:2: lesson 1 has no Rhyming there"},
        {"Data/Curriculum.xml", "sound='m a'/>",
         "sound='m a'><Task lessonIndex='0' taskIndex='-1' taskType='Spelling'/></LessonSO>",
         "Curriculum.xml:2: lesson 1 has no Spelling there"},
        {"Data/Curriculum.xml", "sound='m a'/>", "sound='m a'><Find/></LessonSO>",
         "Curriculum.xml:2: a lesson suggests three to five things, not 1"},
        {"Data/Curriculum.xml", "sound='m a'/>", "sound='m a'><Book book='Books/Mat'/></LessonSO>",
         "Curriculum.xml:2: no lesson has brought 'Books/Mat' by then"},
        {"Data/Curriculum.xml", "sound='m a'/>", "sound='m a'><Task lessonIndex='1'/></LessonSO>",
         "Curriculum.xml:2: lesson 2 comes later"},
        {"Data/Curriculum.xml", "sound='m a'/>",
         "sound='m a'><GrownupGuideDataObjectSO/><GrownupGuideDataObjectSO/></LessonSO>",
         "Curriculum.xml:2: the map presents only one guide after a lesson"},
        {"PlacementAssessment/First.xml", "'1'", "'2'", "First.xml:1: lesson 2 is not written yet"},
        {"Data/Curriculum.xml", "sound='m a'", "sound='m a' story='SoundStoryT'",
         "Curriculum.xml:2: SoundStoryT isn't a story about m a"},
    };
    for (auto& [name, text] : whole) Write(name, text);
    fs::create_directories(folder / "in/Map/Regions");
    ASSERT_TRUE(Build().second);
    EXPECT_TRUE(IsThere("Data/WhatsNext.json") && IsThere("Lessons/Data/say-it.ogg"));
    for (auto& [file, from, to, message] : cases) {
        std::string text = whole.at(file);
        Write(file, text.replace(text.find(from), from.size(), to));
        auto [said, isWhole] = Build();
        EXPECT_FALSE(isWhole) << message;
        EXPECT_NE(said.find(message), said.npos) << said;
        Write(file, whole.at(file));
    }
    EXPECT_TRUE(Build().second);
}

// Reports all mistakes at once, and each of them only once.
TEST_F(ContentBuild, ReportsEachMistakeInALesson) {
    constexpr struct {
        const char *page, *message;
    } slips[] = {
        {"<SoundSlider sliders='(sh)ip duck'/>", "'duck' needs marks around 'ck'"},
        {"<SoundSlider sliders='quit'/>", "'quit' needs marks around 'qu'"},
        {"<SoundSlider sliders='bell'/>", "'bell' needs marks around 'll'"},
        {"<SoundSlider sliders='ship'/>", "'ship' needs marks around 'sh'"},
        {"<SoundSlider sliders='play'/>", "'play' needs marks around 'ay'"},
        {"<SoundSlider sliders='bed jumped'/>", "'jumped' needs marks around 'ed'"},
        {"<SoundSlider sliders='go'/>", "'go' needs a mark for its last o"},
        {"<SoundSlider sliders='my'/>", "'my' needs a mark for its last y"},
        {"<SoundSlider sliders=''/>", "there are no sliders"},
        {"<GraphemeDisplay words=''/>", "there are no words"},
        {"<WordParts root='at' prefixes=''/>", "there are no prefixes"},
        {"<WordParts prefixes='b'/>", "there is no root"},
        {"<TapSoundMultiple pictures=''/>", "there are no pictures"},
        {"<TapSoundMultiple pictures='clap bat'/>", "there is no sound 'Sounds/Words/VO_bat_1'"},
        {"<TracingAndWriting letters=''/>", "there are no letters"},
        {"<ComprehensionFind text=''/>", "there is no text"},
        {"<ComprehensionQuestion book='Books/Bed'/>", "there is no question"},
        {"<ComprehensionSorting pictures='1 2'/>", "there is no book"},
        {"<ComprehensionSorting book='Books/Bed' pictures='1 2'/>",
         "'2' isn't a later picture of the book, which has 1"},
        {"<Spelling word='at' extra='b d g l m'/>", "'at' has room for 4 extra letters"},
        {"<SoundSlider sliders='at as it is us'/>",
         "only a sentence, which begins with a capital letter, can have more than 4 sliders"},
        {"<Book/>", "there is no book"},
        {"<Book book='Books/Dad'/>", "the book of this lesson is Books/Bed"},
        {"<Video video='None'/>", "there is no video"},
        {"<NewLetter/>", "there are no slides"},
        {"<NewLetter><Slide><LetterEmphasis letters=''/></Slide></NewLetter>", "there are no letters"},
        {"<NewLetter><Slide><SoundSlider letters='at'/><PulseSlider segment='1'/></Slide></NewLetter>",
         "there is no segment 1"},
        {"<NewLetter><Slide><SoundSlider letters='at' voice='at'/><PulseSlider segment='1'/><PulseSlider "
         "segment='2'/></Slide></NewLetter>",
         "there is no segment 2"},
        {"<NewLetter><Slide><SoundSlider letters='at'/><ShowCorrectFeedback "
         "sfx='Sfx/Corect'/></Slide></NewLetter>",
         "there is no sound 'Sfx/Corect'"},
        {"<ComprehensionMatchWord words='at bat'/>", "there is no picture"},
        {"<ComprehensionMatchWord picture='Lessons/Pictures/bat' words='at bat'/>",
         "the right word comes first: 'bat'"},
        {"<SoundSlider sliders='at' layout='Layouts/Slidr'/>", "there is no layout 'Layouts/Slidr'"},
        {"<SoundSlider sliders='at' say='Say [[softly'/>", "'Say [[softly' has a mistake in its marks"},
    };
    Write("Sfx/Sfx.voices", "Correct: yes\nIncorrect: no\nDing: ding");
    Write("Sounds/Words/Words.voices", "VO_at_1: at\nVO_clap_1: clap"); // there's no SoundFileType for "clap"
    for (const char* book : {"Books/Bed.xml", "Books/Dad.xml"})
        Write(book, "<BookDataObjectSO><Page>bed</Page></BookDataObjectSO>");
    std::string plan = "<LessonSequenceSO><LessonSO id='0' book='Books/Dad' "
                       "sound='a b d e g i j l m p s t u {ck} {ll} {qu} {a*y} {e^d} (sh) o* y*'/>";
    for (size_t i = 0; i < std::size(slips); ++i) {
        const std::string name = "Lesson " + std::to_string(i + 1);
        plan += "<LessonSO id='" + std::to_string(i + 1) + "' book='Books/Bed'/>";
        Write("Lessons/Data/" + name + ".xml",
              "<LessonData><SayingWords>" + std::string(slips[i].page) + "</SayingWords></LessonData>");
    }
    Write("Data/Curriculum.xml", plan + "</LessonSequenceSO>");
    Write("Data/Task Tips.xml",
          "<TaskTextSO><SayingWords><Tip page='TapSound'/><Tip page='Book'/></SayingWords></TaskTextSO>");
    const std::string said = RunProgram(CONTENT_BUILD, "--lessons " + (folder / "in").string()).first;
    const char* tip = "Task Tips.xml:1: no 'SayingWords' has a page 'TapSound'\n";
    EXPECT_NE(said.find(tip), said.npos) << said;
    for (size_t i = 0; i < std::size(slips); ++i) {
        const std::string message = "Lesson " + std::to_string(i + 1) + ".xml:1: " + slips[i].message + "\n";
        EXPECT_NE(said.find(message), said.npos) << message << " in\n" << said;
    }
    EXPECT_EQ(std::ranges::count(said, '\n'), std::ssize(slips) + 1) << said;
}

TEST_F(ContentBuild, ReportsEachMistakeInAFile) {
    constexpr struct {
        const char *file, *text, *message;
    } slips[] = {
        {"A.svg", "<svg>\n<use href='Shapes/Min.svg#min' style='--lft: hip'/></svg>",
         "A.svg:2: no shape asks for --lft, but '--left'"},
        {"B.svg", "<svg>\n<g transform='translate(-8O 44)'/></svg>", "B.svg:2: '-8O' isn't a number"},
        {"C.svg", "<svg>\n<rect x='1O' width='var(--w, 2)'/></svg>", "C.svg:2: '1O' isn't a number"},
        {"D.film", "<svg>\n<g transform='rotate(at(0 1, 1 2) O)'/></svg>", "D.film:2: 'O' isn't a number"},
        {"E.figure", "<svg>\n<use href='Shapes/Min.svg#min' style='--rigth: up'/></svg>",
         "E.figure:2: no shape asks for --rigth, but '--right'"},
        {"F.xml", "<Page\n text='{b}Hello'/>", "F.xml:2: '{b}' isn't closed"},
        {"G.xml", "<Page\n text='Hello{/f}'/>", "G.xml:2: '{/f}' closes nothing"},
        {"H.xml", "<Page>\n<Tip>&lt;u>Hello&lt;/b></Tip></Page>", "H.xml:2: '&lt;u>' isn't closed"},
        {"I.film", "<svg>\n<g transform='rotate(at())'/></svg>", "I.film:2: at() has no keys"},
    };
    Write("Shapes/Min.svg",
          "<svg><g id='min'><use href='#var(--left, down)'/><use href='#var(--right, down)'/></g>"
          "<g id='down'/></svg>");
    for (auto& [file, text, message] : slips) Write(file, text);
    const std::string said = Build().first;
    for (auto& [file, text, message] : slips)
        EXPECT_NE(said.find(message), said.npos) << message << " in\n" << said;
}

TEST_F(ContentBuild, ReportsAnErrorOnceWhateverFollowsFromIt) {
    Write("Data/Curriculum.xml",
          "<LessonSequenceSO>\n<LessonSO id='1' sound='m a' book='Books/Ham'/></LessonSequenceSO>");
    Write("Books/Ham.xml", "<BookDataObjectSO>\n<Page>ham</Page><Page>ha ha</Page></BookDataObjectSO>");
    Write("Lessons/Data/Lesson 1.xml",
          "<LessonData><NewLetter skills='m'><NewLetter/></NewLetter></LessonData>");
    const std::string untaught = Build().first;
    EXPECT_NE(untaught.find("Ham.xml:2: 'ha' needs h, which is never taught (and 1 more)"), untaught.npos)
        << untaught;

    Write("Data/Curriculum.xml",
          "<LessonSequenceSO>\n<LessonSO id='1' sond='m a' book='Books/Ham'/></LessonSequenceSO>");
    const std::string misspelled = Build().first;
    EXPECT_EQ(std::ranges::count(misspelled, '\n'), 1) << misspelled;

    Write("Data/Curriculum.xml", "<LessonSequenceSO/>");
    Write("Shapes/Sun.svg", "<svg>\n<cirle/></svg>");
    for (auto picture : {"A.svg", "B.svg"})
        Write(picture, "<svg width='1' height='1'><use href='Shapes/Sun.svg'/></svg>");
    const std::string drawn = Build().first;
    EXPECT_EQ(drawn.find("'cirle'"), drawn.rfind("'cirle'")) << drawn;
}

TEST_F(ContentBuild, ListsWhatChildrenWouldForget) {
    for (auto empty : {"Lessons/Data", "Books"}) fs::create_directories(folder / "in" / empty);
    Write("Data/Curriculum.xml", "<LessonSequenceSO>\n<LessonSO id='1' sound='m'/>\n"
                                 "<LessonSO id='2' sound='a'/><LessonSO id='3' sound='m a'/>"
                                 "</LessonSequenceSO>");
    const std::string said = RunProgram(CONTENT_BUILD, "--lessons " + (folder / "in").string()).first;
    EXPECT_TRUE(said.ends_with("Curriculum.xml:2: after lesson 1, m is not read for 2 lessons\n")) << said;
    EXPECT_EQ(RunProgram(CONTENT_BUILD, "--lessons content"), std::pair(std::string(), 0));
}

TEST_F(ContentBuild, GamesPlayWithWhatHasBeenTaught) {
    auto read = [&](const std::string& pack) {
        std::ifstream file(folder / "out/Minigames" / (pack + ".xml"));
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    std::string plan =
        "<LessonSequenceSO>\n<LessonSO id='1' sound='a t s m r p f n' words='sat mat rat pat'/>\n"
        "<LessonSO id='2' sight='the' game='Minigames/Word Pinata'/>\n"
        "<LessonSO id='3' game='Minigames/Word Building'/>\n"
        "<LessonSO id='4' game='Minigames/Dragon Tower'/>\n";
    for (int id = 5; id < 12; ++id) plan += "<LessonSO id='" + std::to_string(id) + "'/>\n";
    Write("Data/Curriculum.xml", plan + "<LessonSO id='300' words='tap map nap'/></LessonSequenceSO>");
    for (const char* notes : {"Books/Notes.md", "Lessons/Data/Notes.md"}) Write(notes, "still to come");
    for (const char* game : {"Word Pinata", "Word Building", "Dragon Tower"})
        Write(fs::path("Minigames") / (std::string(game) + ".xml"), "<MinigameDataObjectSO/>");
    Write(
        "Minigames/Printables/Shapes/Dragon Tower.svg",
        "<svg xmlns='http://www.w3.org/2000/svg' width='595' height='792'><text>var(--word-4)</text></svg>");
    Write("Minigames/Shapes/Words.txt", "# real ones\nfat sat");
    EXPECT_NE(Build().first.find("Levels.txt: is missing, and Word Building has no levels"),
              std::string::npos);
    for (auto [levels, fault] : {std::pair("3: _at\n4: _at", "Levels.txt:2: no levels come with lesson 4"),
                                 {"3: _at _ot", "Levels.txt:1: _ot has fewer than 4 words by lesson 3"}}) {
        Write("Minigames/Shapes/Levels.txt", levels);
        EXPECT_NE(Build().first.find(fault), std::string::npos) << fault;
    }
    Write("Minigames/Shapes/Levels.txt", "3: _at");
    Write("Books/A Cat.xml", "<BookDataObjectSO><Page>Nat!</Page></BookDataObjectSO>");
    std::string voices, definitions;
    for (const std::string word : {"sat", "mat", "rat", "pat", "the", "tap", "map", "nap"}) {
        voices += "VO_" + word + "_1: " + word + "\n";
        if (word != "pat") definitions += word + "_definition: " + word + "\n";
    }
    Write("Sounds/Words/Words.voices", voices);
    Write("Sounds/WordDefinitions/Definitions.voices", definitions);
    EXPECT_NE(Build().first.find("Definitions.voices:1: 'pat' can be built"), std::string::npos);
    Write("Sounds/WordDefinitions/Definitions.voices", definitions + "pat_definition: pat");
    const auto [said, isWhole] = Build();
    ASSERT_TRUE(isWhole) << said;

    EXPECT_NE(read("Packs/Start/Word Pinata").find(R"("Highest" commaSeparatedWords="the, pat")"),
              std::string::npos);
    EXPECT_NE(read("Packs/Lesson 300/Word Pinata").find("\"nap, map, tap\""), std::string::npos);
    EXPECT_TRUE(IsThere("Minigames/Reward Audio/Content Unlocks/Word Pinata 300.ogg"));
    std::string begin(4, ' ');
    std::ifstream(folder / "out/Printables/Dragon Tower 4.pdf").read(begin.data(), 4);
    EXPECT_EQ(begin, "%PDF");
    // If a child builds "fat", or "Nat" from a book, it must not count as wrong.
    EXPECT_NE(read("Packs/Start/Word Building")
                  .find(R"(slots="_at" playableLetters="smrpt" targetWords="sat mat rat pat")"),
              std::string::npos)
        << read("Packs/Start/Word Building");
}

TEST_F(ContentBuild, GiftsAtThePartyHaveOneNameThatBeginsWithTheirLetter) {
    Write("Data/Curriculum.xml", "<LessonSequenceSO><LessonSO id='1' sound='c'/></LessonSequenceSO>");
    for (const std::string word : {"cake", "can", "cat", "cow", "cup", "key"})
        Write("Lessons/Pictures/" + word + ".svg",
              "<svg xmlns='http://www.w3.org/2000/svg' width='1' height='1'/>");
    Write("Minigames/Shapes/Two Names.txt", "can: tin\ncap: hat");
    EXPECT_NE(Build().first.find("Two Names.txt:2: there is no picture 'cap'"), std::string::npos);
    Write("Minigames/Shapes/Two Names.txt", "can: tin");
    Build();
    std::ifstream file(folder / "out/Minigames/Party Time Word Lists/Beginning Sounds/C.xml");
    const std::string list(std::istreambuf_iterator<char>(file), {});
    for (auto [word, isGift] : {std::pair("\"cat\"", true), {"\"can\"", false}, {"\"key\"", false}})
        EXPECT_EQ(list.find(word) != list.npos, isGift) << word << " in " << list;
}

TEST_F(ContentBuild, ChildrenWhoBeginAfterTheFirstWordLearnAboutSliders) {
    Write("Data/Curriculum.xml", "<LessonSequenceSO><LessonSO id='1' sound='m'/><LessonSO id='2' words='am'/>"
                                 "<LessonSO id='3'/><LessonSO id='4'/></LessonSequenceSO>");
    Build();
    std::ifstream file(folder / "out/Data/SoundSlidersTutorial.xml");
    const std::string cases(std::istreambuf_iterator<char>(file), {});
    for (auto [place, isCase] : {std::pair("\"2\" LessonIndex=\"1\"", false),
                                 {"\"3\" LessonIndex=\"2\"", true},
                                 {"\"4\" LessonIndex=\"3\"", true},
                                 {"\"5\" LessonIndex=\"4\"", false}})
        EXPECT_EQ(cases.find(place) != cases.npos, isCase) << place << " in " << cases;
}

TEST_F(ContentBuild, SuggestsWhatFollowsFromALesson) {
    const std::string own = "<Find text='Hum'/><Find text='Sing'/><Find text='Roar'/>";
    Write("Data/Curriculum.xml",
          "<LessonSequenceSO><LessonSO id='1' sound='m' game='Minigames/Hungry Cloud'/>"
          "<LessonSO id='2' words='at ant am' book='Books/Am'/><LessonSO id='3'>" +
              own +
              "</LessonSO><LessonSO id='4' sound='w'/><LessonSO id='5' sight='the'/></LessonSequenceSO>");
    Write("Lessons/Data/Lesson 1.xml", "<LessonData><NewLetter/><LetterWriting/></LessonData>");
    Write("Lessons/Data/Lesson 2.xml", "<LessonData><Book/><Book/><Spelling/></LessonData>");
    for (const char* lesson : {"Lesson 3.xml", "Lesson 4.xml", "Lesson 5.xml"})
        Write(fs::path("Lessons/Data") / lesson, "<LessonData/>");
    Write("Lessons/Pictures/ant.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='1' height='1'/>");
    Build(); // reports errors, since these lessons are almost empty
    auto expect = [&](const char* lesson, std::vector<const char*> parts) {
        std::ifstream file(folder / "out/Lessons/Activities" / lesson);
        const std::string text(std::istreambuf_iterator<char>(file), {});
        for (auto part : parts) EXPECT_NE(text.find(part), text.npos) << part << " in " << text;
    };
    expect("Lesson 1.xml", {"<Find", "sound=\"Mmm\"", "taskIndex=\"1\" taskType=\"LetterWriting\"",
                            "game=\"Minigames/Hungry Cloud\""});
    expect("Lesson 2.xml",
           {"“ant”", "book=\"Books/Am\"", "lessonIndex=\"1\" taskIndex=\"2\" taskType=\"Spelling\""});
    EXPECT_FALSE(IsThere("Lessons/Activities/Lesson 3.xml")) << "the plan has suggestions for it";
    expect("Lesson 4.xml", {"sound=\"W\""});                     // a drawn-out w would sound like oo
    expect("Lesson 5.xml", {"game=\"Minigames/Hungry Cloud\""}); // has no new sound or word to find
}

TEST_F(ContentBuild, TakesFromTheCacheOnlyWhatWasMadeFromTheSameFiles) {
    Write("Styles/Palette.css", ":root { --sun: #ffcc00; }");
    Write("Sun.xml", "<Sun color='var(--sun)'/>");
    auto sun = [&] {
        fs::remove_all(folder / "out"); // as in a fresh checkout
        fs::remove(folder / "out.made");
        EXPECT_TRUE(Build().second);
        std::string text;
        std::getline(std::ifstream(folder / "out/Sun.xml"), text);
        return text;
    };
    EXPECT_EQ(sun(), "<Sun color='#ffcc00'/>");
    EXPECT_EQ(sun(), "<Sun color='#ffcc00'/>");
    Write("Styles/Palette.css", ":root { --sun: #ff0000; }");
    EXPECT_EQ(sun(), "<Sun color='#ff0000'/>");
    Write("Styles/Palette.css", ":root { --sun: #ffcc00; }");
    EXPECT_EQ(sun(), "<Sun color='#ffcc00'/>");
}

TEST_F(ContentBuild, EachCheckoutHasItsOwnPalette) {
    for (const char* color : {"#ffcc00", "#ff0000"}) {
        const fs::path checkout = folder / (color + 1);
        fs::create_directories(checkout / "in/Styles");
        std::ofstream(checkout / "in/Styles/Palette.css") << ":root { --sun: " << color << "; }";
        std::ofstream(checkout / "in/Sun.xml") << "<Sun color='var(--sun)'/>";
        RunProgram("env", "-C " + checkout.string() + " \"" CONTENT_BUILD "\" in out --program ../program");
        std::string text;
        std::getline(std::ifstream(checkout / "out/Sun.xml"), text);
        EXPECT_EQ(text, std::string("<Sun color='") + color + "'/>");
    }
}

TEST_F(ContentBuild, NamesWhatChildrenForgetAndWhatIsStillToBeDrawn) {
    std::string plan = "<LessonSequenceSO><LessonSO id='1' sound='m a'/>\n<LessonSO id='2' words='am'/>\n";
    for (int id = 3; id < 14; ++id) plan += "<LessonSO id='" + std::to_string(id) + "' words='a'/>\n";
    auto said = [&](const std::string& end) {
        Write("Data/Curriculum.xml", plan + end + "</LessonSequenceSO>");
        return RunProgram(CONTENT_BUILD, " --lessons " + (folder / "in").string()).first;
    };
    Write(
        "Lessons/Data/Lesson 2.xml",
        "<LessonData>\n<Rhyming><ComprehensionMatchWord picture='Sun' words='am a'/></Rhyming></LessonData>");
    Write("Sfx/Sfx.voices", "Correct: yes\nIncorrect: no");
    Write("Sounds/Words/Words.voices", "VO_am_1: am\nVO_the_1: the");
    Write("Books/Mat.xml", "<BookDataObjectSO/>");
    const std::string missing =
        (folder / "in/Lessons/Data/Lesson 2.xml").string() + ":2: 'Sun' is still to be drawn\n";
    const std::string notes = said("<LessonSO id='14' words='a'/><LessonSO id='15' words='am'/>");
    EXPECT_NE(notes.find("Curriculum.xml:2: after lesson 2, m is not read for 13 lessons"), notes.npos)
        << notes;
    EXPECT_NE(notes.find(missing), notes.npos) << notes;

    const std::string byHeart = "<LessonSO id='14' sight='the'/><LessonSO id='15' words='a'/>";
    EXPECT_EQ(said(byHeart).find("[the]"), notes.npos);
    EXPECT_NE(said(byHeart + "<LessonSO id='16' words='a'/>").find("[the] is not read for 2 lessons"),
              notes.npos);
}

TEST_F(ContentBuild, FilmsFollowTheirWords) {
    Write("Red.film",
          R"(<svg xmlns='http://www.w3.org/2000/svg' width='64' height='32' data-seconds='two.end+0.5'>
        <say after='0.5'>One.</say><say id='two' after='1' by='mom'>Two.</say>
        <rect width='64' height='32' fill='white'/>
        <rect width='at(two-0.2 64, two 0)' height='32' fill='blue'/>
        <rect width='32' height='32' fill='red' data-show='two two.end'/>
        <defs><g id='shut'/><rect id='oh' x='32' width='32' height='32' fill='lime'/><use id='laugh' href='#oh'/></defs>
        <use href='#var(--mom-says, shut)'/>
    </svg>)");
    const auto moment = (folder / "moment.png").string();
    struct Moment {
        const char* time;
        unsigned shown, mouth;
    };
    for (auto [time, shown, mouth] : {Moment{"two-0.3", 0x0000ff, 0x0000ff},
                                      {"two+0.1", 0xff0000, 0x00ff00},
                                      {"two.end", 0xffffff, 0xffffff}}) {
        EXPECT_EQ(RunProgram(CONTENT_BUILD,
                             "--picture " + (folder / "in/Red.film").string() + " " + moment + " " + time)
                      .second,
                  0);
        cairo_surface_t* picture = cairo_image_surface_create_from_png(moment.c_str());
        EXPECT_EQ(ColorOf(picture, 48, 48), shown) << time;
        EXPECT_EQ(ColorOf(picture, 144, 48), mouth) << time;
        cairo_surface_destroy(picture);
    }
    auto wrong =
        RunProgram(CONTENT_BUILD, "--picture " + (folder / "in/Red.film").string() + " " + moment + " three");
    EXPECT_NE(wrong.first.find("\"three\" isn't a time"), std::string::npos) << wrong.first;
}

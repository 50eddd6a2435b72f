#include "app/lessons/LessonTask.h"

#include <map>

namespace {
struct Kind {
    const char *styleClass = "", *hue = "hue--sky", *detailsTitle = "";
    bool showsSounds = false;
    const char *description = "", *tips = "";
};

const std::map<TaskType, Kind> kinds{
    {TaskType::AlphabetSong,
     {.styleClass = "task--alphabet-song",
      .description = "This video teaches the 26 letters and the sounds they make through a catchy song.",
      .tips = "Sing along to the song with your child to reinforce the letter names and sounds."}},
    {TaskType::NewLetter,
     {.styleClass = "task--new-letter",
      .hue = "hue--coral",
      .detailsTitle = "Today we'll learn",
      .showsSounds = true,
      .description = "This task introduces the name and sound of a new letter.",
      .tips = "1. Model dragging the slider and saying the sound yourself.\n\n2. Hold your child's hand to "
              "drag the slider and say the sound together.\n\n3. Have your child try once more, then go on. "
              "Wrong is fine."}},
    {TaskType::LetterReview,
     {.styleClass = "task--letter-review",
      .detailsTitle = "Today we'll review",
      .showsSounds = true,
      .description =
          "This task reviews letters or letter combinations that were introduced in previous lessons.",
      .tips = "1. Model dragging the slider and saying the sound yourself.\n\n2. Hold your child's hand to "
              "drag the slider and say the sound together.\n\n3. Have your child try once more, then go on. "
              "Wrong is fine."}},
    {TaskType::BlendingLetters,
     {.styleClass = "task--blending-letters",
      .hue = "hue--leaf",
      .detailsTitle = "Today we'll practice",
      .description = "This task practices blending two sounds together, using letters and visual aids.",
      .tips = "1. Model dragging the slider and blending the sounds together yourself.\n\n2. Hold your "
              "child's hand to drag the slider and say the blended sounds together.\n\n3. Have your child "
              "try once more, then go on. Wrong is fine."}},
    {TaskType::SoundStory,
     {.styleClass = "task--sound-story",
      .hue = "hue--coral",
      .detailsTitle = "Today we'll hear",
      .showsSounds = true,
      .description = "This video tells a short story full of words with the sound "
                     "introduced in this lesson.",
      .tips = "1. Make sure your child can hear the targeted sound repeated in many words in the story. "
              "\n\n2. Say the sound yourself, and let your child watch your mouth."}},
    {TaskType::SayingSounds,
     {.styleClass = "task--saying-sounds",
      .hue = "hue--sun",
      .detailsTitle = "Today we'll practice",
      .description =
          "This task practices the skill of elongating sounds and orally blending them into words.",
      .tips = "1. Model saying the correct answers yourself without pausing between sounds in the "
              "word.\n\n2. Say, \"Take a deep breath and we'll say it together.\" With your child, say the "
              "blended sounds.\n\n3. Have your child try once more, then go on. Wrong is fine."}},
    {TaskType::Rhyming,
     {.styleClass = "task--rhyming",
      .hue = "hue--sun",
      .description = "This task introduces and practices the skill of identifying rhymes in spoken words.",
      .tips =
          "1. Say additional examples of rhyming words to reinforce the concept. Enunciate the ending sounds "
          "to emphasize the rhyme.\n\n2. Say the words out loud together, and listen to how each one "
          "ends.\n\n3. Don't dwell on this task! You can practice rhyming by "
          "playing Rhyme Cards together, reading nursery rhymes to your child, singing rhyming songs, etc."}},
    {TaskType::SayingWords,
     {.styleClass = "task--saying-words",
      .hue = "hue--leaf",
      .detailsTitle = "Today we'll practice",
      .description =
          "This task introduces the skill of orally blending sounds into words by combining two word parts.",
      .tips = "1. Model saying the correct answers yourself without pausing between the word parts.\n\n2. "
              "With your child, say the words both with and without the pause."}},
    {TaskType::SpellingAndWriting,
     {.styleClass = "task--writing",
      .hue = "hue--violet",
      .detailsTitle = "Today we'll practice",
      .description = "This task introduces and reinforces the spelling of short high-utility words by "
                     "constructing, tracing, and writing them.",
      .tips = "1. Tap the speaker to hear the word again. Say it slowly together, one finger for each "
              "sound.\n\n2. Let your child say the sounds while tracing the word. The round arrow clears the "
              "page for another try.\n\n3. When the dots are gone, hold your child's hand to write the word "
              "together.\n\n4. If you have a stylus, this is a great opportunity to use it!"}},
    {TaskType::Book,
     {.styleClass = "task--book",
      .hue = "hue--sun",
      .description = "Congratulations, your child is reading a book!",
      .tips = "1. Model sounding out the words yourself.\n\n2. Hold your child's hand to touch under the "
              "letters and sound out the words together.\n\n3. Wrong is fine. The same book will be easier "
              "tomorrow."}},
    {TaskType::BookComprehension,
     {.styleClass = "task--book-comprehension",
      .hue = "hue--violet",
      .description = "This task checks your child's understanding of the story they just read.",
      .tips = "1. Revisit any page in the book that might help answer the question. \n\n2. Talk about what "
              "happened at the beginning, middle, and end of the story.\n\n3. If looking for a word, repeat "
              "the word slowly so your child can hear the letter sounds more distinctly. \n\n4. Don't dwell "
              "on this task! You can (and should!) always re-read this book (now or later) to increase your "
              "child's fluency with the words, which will help with comprehension."}},
    {TaskType::WordReading,
     {.styleClass = "task--word-reading",
      .hue = "hue--violet",
      .detailsTitle = "Today we'll learn",
      .description = "This task practices the skill of blending letters together into words. Sight words are "
                     "also taught here.",
      .tips = "1. Make sure your child remembers what sound each letter makes before sounding out the "
              "word.\n\n2. Model dragging the slider and sounding out the words yourself.\n\n3. Hold your "
              "child's hand to drag the slider and sound out the words together.\n\n4. Have your child try "
              "once more, then go on. Wrong is fine."}},
    {TaskType::QuickCheck,
     {.styleClass = "task--quick-check",
      .detailsTitle = "Today we'll review",
      .showsSounds = true,
      .description =
          "This task checks if your child has learned the new letter and sound introduced in this lesson.",
      .tips =
          "1. Remind your child of the correct answers, including a common word they know that starts "
          "with the correct sound.\n\n2. Then go on. Wrong is fine: what is new today comes back tomorrow."}},
    {TaskType::NewSound,
     {.styleClass = "task--new-letter",
      .hue = "hue--coral",
      .detailsTitle = "Today we'll learn",
      .showsSounds = true,
      .description =
          "This task introduces a new sound associated with a letter (or letters) your child already knows.",
      .tips = "1. Model dragging the slider and saying the sound yourself. Point out the difference in how "
              "the letters are presented.\n\n2. Hold your child's hand to drag the slider and say the sound "
              "together.\n\n3. Have your child try once more, then go on. Wrong is fine."}},
    {TaskType::LetterWriting,
     {.styleClass = "task--writing",
      .hue = "hue--violet",
      .detailsTitle = "Today we'll practice",
      .description = "This task reinforces the shape and relative size of uppercase and lowercase letters "
                     "with tracing and writing.",
      .tips = "1. Let your child trace the letters. The round arrow clears the page for another try.\n\n2. "
              "When the dots are gone, show how you write the letters.\n\n3. Hold "
              "your child's hand to write the letters together.\n\n4. Wobbly is fine. Hands learn by writing "
              "a little every day."}},
    {TaskType::OnboardingDefault, {}},
    {TaskType::OnboardingOneImage, {}},
    {TaskType::ProgramOverview, {.styleClass = "task--program-overview", .hue = "hue--leaf"}},
    {TaskType::LessonsMadeEasy, {.styleClass = "task--lessons-made-easy"}},
    {TaskType::SoundSliders, {.styleClass = "task--sound-sliders", .hue = "hue--coral"}},
    {TaskType::Spelling,
     {.styleClass = "task--spelling",
      .description = "This task practices the skill of listening to a word and selecting the letters that "
                     "represent the sounds in the word.",
      .tips = "1. Press the audio prompt again and also repeat the word aloud slowly yourself to help your "
              "child hear the letter sounds in the word.\n\n2. Make sure your child is constructing the word "
              "from left to right.\n\n3. Repeat aloud just the part of the word your child is working on to "
              "help them identify the isolated letter sound."}},
    {TaskType::WordParts,
     {.styleClass = "task--word-parts",
      .hue = "hue--coral",
      .description = "This task serves as an introduction to blending three-letter words by using sets of "
                     "words with the same two-letter word part.",
      .tips = "1. Make sure your child remembers what sound each letter makes before sounding out the "
              "words.\n\n2. Point out that only the first letter changes each time and the other two letters "
              "stay the same.\n\n3. Hold your child's hand to drag the slider and say the blended sounds "
              "together.\n\n4. Have your child try once more, then go on. Wrong is fine."}},
    {TaskType::HowToSoundSliders,
     {.styleClass = "task--how-to-sound-sliders",
      .description = "This task introduces sound sliders and how to use them."}},
    {TaskType::HowToSoundingOutWords,
     {.styleClass = "task--how-to-sounding-out-words",
      .description = "This task teaches how to use sound sliders to help sound out words."}},
    {TaskType::GrownupIntroduction, {.styleClass = "task--grownup-introduction"}},
    {TaskType::GrownupSoundSliders, {.styleClass = "task--grownup-sound-sliders"}},
    {TaskType::GrownupSoundingOutWords, {.styleClass = "task--grownup-sounding-out-words"}},
    {TaskType::GrownupBooks, {.styleClass = "task--grownup-books"}},
    {TaskType::GrownupSightWords, {.styleClass = "task--grownup-sight-words"}},
    {TaskType::GrownupLongVowels, {.styleClass = "task--grownup-long-vowels"}},
    {TaskType::GrownupDigraphs, {.styleClass = "task--grownup-digraphs"}},
};

const Kind& KindOf(const LessonTask& task) {
    static const Kind none;
    auto kind = task.taskData ? kinds.find(task.Type()) : kinds.end();
    return kind == kinds.end() ? none : kind->second;
}
} // namespace

std::string LessonTask::GetClassForTaskType() const { return KindOf(*this).styleClass; }
std::string LessonTask::GetHueClass() const { return KindOf(*this).hue; }
std::string LessonTask::GetLessonPreviewDescription() const { return KindOf(*this).description; }
std::string LessonTask::GetTaskDetailsTitleText() const { return KindOf(*this).detailsTitle; }
bool LessonTask::TaskInfoShowsSoundButtons() const { return KindOf(*this).showsSounds; }
std::string LessonTask::GetTaskTipInfo() const { return KindOf(*this).tips; }

#include "net/cloud/Lessons.h"

#include <algorithm>
#include <iterator>

#include "player/User.h"

namespace net {
namespace {

using player::User;

struct Lesson {
  const char* name;  // for ever
  bool (*isKnown)();
  void (*learn)();
};

template <auto kIsKnown>
constexpr Lesson Of(const char* name) {
  return {name, []() -> bool { return User::Instance().*kIsKnown; },
          [] { User::Instance().*kIsKnown = true; }};
}
constexpr int kLightsAreKnown = -1;

constexpr Lesson kLessons[] = {
    {"lights", [] { return User::Instance().BingoActivity_GuideStep == kLightsAreKnown; },
     [] { User::Instance().BingoActivity_GuideStep = kLightsAreKnown; }},
    {"all lights at once", [] { return !User::Instance().BingoActivity_IsPopPlaceAllTips; },
     [] { User::Instance().BingoActivity_IsPopPlaceAllTips = false; }},
    Of<&User::AbyssalGemQuest_RulesGuideCompleted>("gem quest"),
    Of<&User::WaterRaceFirstOpenGuideCompleted>("regatta"),
    Of<&User::FlyDogIsGuide>("balloon"),
};

}  // namespace

std::vector<std::string> KnownLessons() {
  std::vector<std::string> known;
  for (const Lesson& lesson : kLessons)
    if (lesson.isKnown()) known.push_back(lesson.name);
  return known;
}

void Learn(const std::string& name) {
  const auto lesson = std::ranges::find(kLessons, name, &Lesson::name);
  if (lesson != std::end(kLessons) && !lesson->isKnown()) lesson->learn();
}

}  // namespace net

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
// An event that came by itself the first time has its number among these.
template <int kEvent>
constexpr Lesson OfFirstVisit(const char* name) {
  return {name, [] { return User::Instance().PeriodicActivityPopSwitch.get(kEvent); },
          [] { User::Instance().PeriodicActivityPopSwitch.Set(true, kEvent); }};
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
    OfFirstVisit<2>("first offer"),
    OfFirstVisit<3>("piggy bank"),
    OfFirstVisit<7>("cake"),
    OfFirstVisit<8>("rocket"),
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

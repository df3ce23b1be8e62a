/*
 * Turns what the player was taught into a list of names for the cloud, and such names back into
 * knowledge. The names come from two places: a fixed table of flags and steps on User, and the
 * lessons found by walking through the members of the storage modules, named by module, member and
 * step. KnownLessons gathers both for the record of the user's version. Learn takes one name at a
 * time, tries the table first and then the modules, and only moves forward: what is known stays
 * known, and a step is never lowered.
 */
#include "net/cloud/Lessons.h"

#include <algorithm>
#include <charconv>
#include <iterator>

#include "player/User.h"
#include "storage/StorageModule.h"

namespace net {
namespace {

using player::User;

// After learn has run, isKnown has to say true, since Learn asks it to decide whether anything is
// left to do.
struct Lesson {
  const char* name;  // for ever
  bool (*isKnown)();
  void (*learn)();
};

// Member and value are template arguments, so the lambdas capture nothing and can become plain
// function pointers.
template <auto kMember, auto kKnown = true>
constexpr Lesson Of(const char* name) {
  return {name, []() -> bool { return User::Instance().*kMember == kKnown; },
          [] { User::Instance().*kMember = kKnown; }};
}
// An event that came by itself the first time has its number among these.
template <int kEvent>
constexpr Lesson OfFirstVisit(const char* name) {
  return {name, [] { return User::Instance().PeriodicActivityPopSwitch.get(kEvent); },
          [] { User::Instance().PeriodicActivityPopSwitch.Set(true, kEvent); }};
}
constexpr int kLightsAreKnown = -1, kTeamsAreKnown = 2;

// The second entry is the other way round: it is known once its flag is false.
constexpr Lesson kLessons[] = {
    {"lights", [] { return User::Instance().BingoActivity_GuideStep == kLightsAreKnown; },
     [] { User::Instance().BingoActivity_GuideStep = kLightsAreKnown; }},
    {"all lights at once", [] { return !User::Instance().BingoActivity_IsPopPlaceAllTips; },
     [] { User::Instance().BingoActivity_IsPopPlaceAllTips = false; }},
    Of<&User::AbyssalGemQuest_RulesGuideCompleted>("gem quest"),
    Of<&User::WaterRaceFirstOpenGuideCompleted>("regatta"),
    Of<&User::FlyDogIsGuide>("balloon"),
    Of<&User::TeamIsGuide, kTeamsAreKnown>("teams"),
    Of<&User::Gve_RulesGuideCompleted>("team goal"),
    Of<&User::TennisDuel_RulesGuideCompleted>("tennis duel"),
    Of<&User::SuperColorMenuPlayUpgradeGuideFinished>("lollipop upgrade"),
    Of<&User::SuperColorMenuPlayPrewarmGuideFinished>("lollipop preview"),
    Of<&User::SuperColorMenuPlayUnlockGuideFinished>("lollipop"),
    Of<&User::StreakProgressIsGuide>("streak"),
    Of<&User::UltimateProgressIsGuide>("ultimate"),
    Of<&User::MiniGameIsGuide>("small games"),
    OfFirstVisit<2>("first offer"),
    OfFirstVisit<3>("piggy bank"),
    OfFirstVisit<7>("cake"),
    OfFirstVisit<8>("rocket"),
};

// Those among the members of a module, wherever they lie in it.
template <class Visit>
void VisitLessons(const storage::MemberOwner& owner, const Visit& visit) {
  for (storage::MemberBase* member : owner.Members()) {
    // A lesson is visited under its own member name, without the members around it, so names have
    // to differ within one module, however deep they lie.
    if (auto* lesson = dynamic_cast<storage::ILesson*>(member)) visit(member->name, *lesson);
    if (const storage::MemberOwner* inside = member->Inside()) VisitLessons(*inside, visit);
  }
}

// The equals sign ends the name: "GuideStep=" doesn't fit a text that goes on with "GuideStep2=3".
std::string Name(const storage::IStorageModule& module, const char* member) {
  return std::string(module.GetModuleKey()) + "." + member + "=";
}

// "DragonNestData.GuideStep=3"
void LearnInModule(const std::string& text) {
  for (const storage::IStorageModule* module : storage::IStorageModule::All()) {
    if (!text.starts_with(module->GetModuleKey())) continue;
    VisitLessons(*module, [&](const char* member, storage::ILesson& lesson) {
      const std::string name = Name(*module, member);
      int step = 0;
      if (text.starts_with(name)) std::from_chars(text.data() + name.size(), text.data() + text.size(), step);
      // Step 3 in the text lifts a lesson at 2 and leaves one at 5. Where the name doesn't fit or
      // no number follows, step stays 0 and nothing happens.
      if (step > lesson.Step()) lesson.Reach(step);
    });
  }
}

}  // namespace

std::vector<std::string> KnownLessons() {
  std::vector<std::string> known;
  for (const Lesson& lesson : kLessons)
    if (lesson.isKnown()) known.push_back(lesson.name);
  for (const storage::IStorageModule* module : storage::IStorageModule::All()) {
    VisitLessons(*module, [&](const char* member, const storage::ILesson& lesson) {
      if (lesson.Step() > 0) known.push_back(Name(*module, member) + std::to_string(lesson.Step()));
    });
  }
  return known;
}

void Learn(const std::string& name) {
  const auto lesson = std::ranges::find(kLessons, name, &Lesson::name);
  if (lesson == std::end(kLessons)) return LearnInModule(name);
  if (!lesson->isKnown()) lesson->learn();
}

}  // namespace net

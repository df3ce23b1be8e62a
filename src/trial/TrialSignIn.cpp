/*
 * Signs people in by a script and keeps each channel's person in a file of its own. SignIn takes
 * the next word, writes it to that file and answers with what Person reads back, so a fresh
 * sign-in and one kept from an earlier run give the same result.
 */
#include "trial/TrialSignIn.h"

#include "core/utils/Texts.h"
#include "engine/files/Files.h"
#include "engine/loop/Task.h"

namespace app {
namespace {

// Beside the name of the device: the phone's, not the player's.
std::string FileOf(LoginChannelType channel) {
  return engine::Files::PersistentFolder() + "/signed_in_" + core::NameOf(channel);
}

engine::Task<> Later(std::function<void()> then) {
  constexpr float kSeconds = 2;
  co_await engine::RealSeconds(kSeconds);
  then();
}

}  // namespace

TrialSignIn::TrialSignIn(const std::string& script) {
  for (std::string_view each : core::Utils::Split(script, ",")) {
    // Cuts the blanks after a comma, which would otherwise spoil the comparisons in SignIn;
    // entries of nothing but blanks are dropped.
    const size_t begin = each.find_first_not_of(' ');
    if (begin != each.npos) m_script.emplace_back(each.substr(begin));
  }
}

void TrialSignIn::Use(const std::string& script) {
  static TrialSignIn services;
  services = TrialSignIn(script);
  SetCurrent(&services);
}

bool TrialSignIn::IsInitialized(LoginChannelType channel) { return channel == LoginChannelType::facebook; }

std::optional<SignedInPerson> TrialSignIn::Person(LoginChannelType channel) {
  // A missing file and an empty one both mean that nobody is signed in.
  const std::string who = engine::Files::Read(FileOf(channel)).value_or("");
  if (who.empty()) return {};
  // The first word is the name: "anna expired" gives anna, and the ending makes the proof an old
  // one.
  const std::string name = who.substr(0, who.find(' '));
  return SignedInPerson{.uid = name,
                        .name = name,
                        .email = name + "@example.com",
                        .access_token = "proof of " + name,
                        .expiration_date = who.ends_with(" expired")};  // in 1970, or never
}

void TrialSignIn::SignIn(LoginChannelType channel,
                         std::function<void(std::optional<SignedInPerson>)> answer) {
  std::string who = m_script.empty() ? "cancelled" : m_script.front();
  if (m_script.size() > 1) m_script.pop_front();
  if (who == "silent") return;
  if (who == "cancelled") return answer({});
  const bool isSlow = who.starts_with("slow ");
  // Cuts "slow " with its blank, so "slow anna expired" is kept as "anna expired" and comes two
  // seconds later.
  if (isSlow) who.erase(0, 5);
  const auto arrive = [=, this] {
    // Written before the answer, because Person reads the file.
    engine::Files::Write(FileOf(channel), who);
    answer(Person(channel));
  };
  if (isSlow) return Later(arrive).Start();
  arrive();
}

void TrialSignIn::SignOut(LoginChannelType channel) { engine::Files::Delete(FileOf(channel)); }

}  // namespace app

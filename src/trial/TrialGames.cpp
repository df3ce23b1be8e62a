/*
 * Keeps a player's achievements, event sums and saved games in one book, which is read when the
 * object is built and written back whole after each change. Its answers come before the call
 * returns, so callers must be ready for them by then.
 */
#include "trial/TrialGames.h"

#include <algorithm>

#include "core/utils/UniqueId.h"
#include "engine/base/JsonFields.h"
#include "engine/files/Files.h"

namespace app {

TrialGames::TrialGames(const std::string& player) : m_player(player) {
  if (player.empty()) return;
  if (const auto book = engine::Files::Read(BookPath())) engine::FromJson(engine::Json::Parse(*book), m_book);
}

void TrialGames::Use(const std::string& player) {
  static TrialGames games;
  // Assigned rather than built in place, so a later call can change the player while the address
  // given to SetCurrent stays the same.
  games = TrialGames(player);
  SetCurrent(&games);
}

std::string TrialGames::BookPath() const {
  return engine::Files::PersistentFolder() + "/trial_games_" + m_player + ".json";
}
void TrialGames::Save() const { engine::Files::Write(BookPath(), engine::ToJson(m_book).Dump()); }

void TrialGames::Authenticate(std::function<void(GamesSignIn)> answer) {
  answer(m_player.empty() ? GamesSignIn::Canceled : GamesSignIn::Success);
}

void TrialGames::RequestProof(std::function<void(std::string)> answer) {
  // The new id makes each proof a different one, also for the same player.
  answer(m_player.empty() ? std::string() : m_player + " " + core::NewUniqueId());
}

void TrialGames::LoadAchievements(std::function<void(const std::vector<GamesAchievement>&)> answer) {
  std::vector<GamesAchievement> all;
  // At 100 percent the achievement counts as reached.
  for (const auto& [id, percent] : m_book.achievements) all.push_back({id, percent >= 100, percent});
  answer(all);
}

void TrialGames::ReportProgress(const std::string& serviceId, double percent,
                                std::function<void(bool)> answer) {
  double& known = m_book.achievements[serviceId];
  // Progress never falls and ends at 100: after 60, a report of 40 leaves 60, and one of 130 makes
  // it 100. An id not met before starts from 0.
  known = std::max(known, std::min(percent, 100.0));
  Save();
  answer(true);
}

void TrialGames::RecordEvent(const std::string& name, const std::string& /*property*/, int value) {
  m_book.events[name] += value;
  Save();
}

void TrialGames::OpenSavedGame(const std::string& name, ChooseSavedGame,
                               std::function<void(std::optional<std::string>)> answer) {
  const auto at = m_book.savedGames.find(name);
  // An unknown name gives an empty text, not an empty optional, so the game sees a saved game with
  // nothing in it.
  answer(at == m_book.savedGames.end() ? std::string() : at->second.data);
}

void TrialGames::WriteSavedGame(const std::string& name, const std::string& description,
                                const std::string& data) {
  m_book.savedGames[name] = {description, data};
  Save();
}

void TrialGames::DeleteSavedGame(const std::string& name) {
  m_book.savedGames.erase(name);
  Save();
}

}  // namespace app

#pragma once
// The phone's games service: who the player is there, to all games, with achievements, statistics and saved games that
// outlive the phone. The phone's own layer hands one in before the game starts; on a desktop TrialGames stands in for
// it. The game asks account/gamecenter/, not this.
//
// All answers come on the main thread, soon or late or never.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/ServiceBase.h"

namespace app {

enum class GamesSignIn { Success, Canceled, Failed };

struct GamesPlayer {
  std::string id, name;
};

struct GamesAchievement {
  std::string serviceId;
  bool isCompleted = false;
  double percentCompleted = 0;
};

// Two phones have written the same saved game without a word to each other: chooses what stays.
using ChooseSavedGame = std::function<const std::string&(const std::string& base, const std::string& remote)>;

class GamesService : public core::ServiceBase<GamesService> {
 public:
  // Without a word to the player, who has agreed to it for all games.
  virtual void Authenticate(std::function<void(GamesSignIn)> answer) { answer(GamesSignIn::Failed); }
  virtual GamesPlayer Player() { return {}; }  // once signed in

  virtual void LoadAchievements(std::function<void(const std::vector<GamesAchievement>&)> /*answer*/) {}
  virtual void ReportProgress(const std::string& /*serviceId*/, double /*percent*/,
                              std::function<void(bool)> answer) {
    answer(false);
  }
  virtual void RecordEvent(const std::string& /*name*/, const std::string& /*property*/, int /*value*/) {}
  virtual void UploadEvents() {}

  // What the service itself has, never a copy on the phone; empty text: there is none yet. None: it can't be had.
  virtual void OpenSavedGame(const std::string& /*name*/, ChooseSavedGame,
                             std::function<void(std::optional<std::string>)> answer) {
    answer({});
  }
  // After it was opened.
  virtual void WriteSavedGame(const std::string& /*name*/, const std::string& /*description*/,
                              const std::string& /*data*/) {}
  virtual void DeleteSavedGame(const std::string& /*name*/) {}
};

}  // namespace app

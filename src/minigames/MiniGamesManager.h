#pragma once
// Offers a small game instead of the next level now and then, and lets it be played:
//
//   a level is won → so many times → the next game of a kind is on offer: home's play button leads to its card
//   play → MiniGamesState → the game ends → its prize, or another try → home
//
// How often, which kinds and which levels is said by the posters. A kind keeps how many of its levels were won or skipped.
#include "core/SingletonBase.h"
#include "minigames/BaseMiniGamesController.h"
#include "minigames/MiniGamesLevelsTable.h"

namespace minigames {

class MiniGamesManager : public core::SingletonBase<MiniGamesManager> {
 public:
  enum class MiniGameStatus { enNone, enSuccess, enFailed, enPlay };
  static constexpr const char* kMusicGroup = "minigame_music";  // content that journeys and houses share

  // --- what is on offer ---
  void Init();                        // fetches what comes next, where it isn't on the phone
  void TryInitCurrentMiniGameInfo();  // a level was won
  void OnEnterMainState();            // home stands
  void OnDownloadMiniGameData();      // what the player has done elsewhere has come
  bool IsShowMiniGameBtn() const;
  const MiniGamesLevelsTableData* CurrentLevelData() const;  // null: none
  MiniGameType GetCurrentMiniGameType() const;

  // --- the card before it ---
  void OpenEntryMiniGameUI();
  bool IsShowSkipBtn() const;
  int GetReward() const;  // how many of the first thing that it pays
  void GoOnMiniGames();
  void OnShipMiniGame();  // it is skipped, and counts as done
  // This one, whatever is on offer; the machine makes the first moves. False: there is none.
  bool Play(int level, int moves = 0);

  // --- it is played ---
  void OnPreGame();
  void OnStartGame();
  void FixedUpdate();
  bool IsCanTouchClick(MiniGameType type) const;
  MiniGameStatus MiniStatus() const { return m_MiniStatus; }
  bool IsPlaying() const { return m_MiniStatus == MiniGameStatus::enPlay; }
  void OnGameRetry();
  void GoOutMiniGames();
  void OnQuit();
  int GetBGM() const;

  void Report(const char* event) const;  // with what is played

 private:
  friend class core::SingletonBase<MiniGamesManager>;
  struct Turn;
  MiniGamesManager();
  static Turn CurrentTurn();

  // --- what comes next: MiniGamesManager.cpp ---
  void PrepareOffer();
  void GiveOfferUp();
  void OnNextShowMiniGame(bool isCheckNextLevel);
  void CheckNextLevel();  // the next kind has its turn
  void FetchNextLevel();
  void CheckCurrentMiniGame();
  void SetCurrentMiniGameCtrl(MiniGameType type);
  bool IsCurrentUsable() const;
  bool IsCurrentMiniGameGroupReadyOrEmpty() const;

  // --- a game and its end: MiniGamesManager_Play.cpp ---
  void OnNewScreen();
  void OnDecided(bool isWin);
  void OnRefreshResult(bool isWin);
  void CountAsDone();
  void SendReward();
  void FlyReward();

  BaseMiniGamesController* m_CurrentMiniGameCtrl = nullptr;
  int m_CurrentLevelId = 0;  // 0: none. Its row moves when the tables are read anew
  MiniGameStatus m_MiniStatus = MiniGameStatus::enNone;
  bool m_isWinCounted = false;
  int m_movesByItself = 0;
  bool m_isFistShow_ES = false;  // this visit's first try was counted
  bool m_isPutOff = false;       // until the next win, as something else has come
  bool m_stays = false;          // home has offered it, or it has waited, which it does once
};

namespace event {
inline constexpr core::Event<> OnMiniGameResetUITabData{
    "OnMiniGameResetUITabData"};  // home's play button may lead elsewhere now
}

}  // namespace minigames

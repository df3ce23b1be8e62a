#pragma once
// The level that is played, from its file to its end.
//
//   LevelManager& level = LevelManager::Instance();
//   if (level.StartLevel(12)) ...             // a board stands and plays; a seed makes it the same each time
//   LevelManager::OnFixedUpdate();            // every fixed step, before the timers
//   level.OnBeginDrag(row, col, Direction::Left);
//
// Without anything else it plays unseen and asks nobody. To be seen it is given a scene (ShowIn), and to wait
// for screens a board::LevelStage (SetStage). Once IsOver, the board has done its work, and whoever started the
// level calls OnQuit: EndOfLevel.h in the game itself.
#include <memory>
#include <optional>
#include <vector>

#include "board/cells/Direction.h"
#include "board/falling/Delay.h"
#include "board/map/LevelContext.h"
#include "config/level/LevelScriptable.h"
#include "core/SingletonBase.h"
#include "engine/scene/Node.h"
#include "level/WinCoins.h"

namespace engine {
class Camera;
}

namespace level {

struct RecordLevelData;
class TiledMapTouchHandler;

class LevelManager final : public board::LevelContext, public core::SingletonBase<LevelManager> {
 public:
  // --- start ---
  // All of the next three; false without its file.
  bool StartLevel(int openLevel, std::optional<int> seed = {});
  void SetLevel(config::LevelScriptable level);
  bool PrepareGame(std::optional<int> seed = {});   // builds the board; false when it can't be played
  bool PrepareGame(const RecordLevelData& record);  // the board as it was when the level was cut off
  void PlayGame();                                  // its presentation begins, and leads on to the first move
  bool AgainGame();  // the same level anew, for tests: the game uses app::RetryLevel

  // --- every step ---
  static void OnFixedUpdate();  // the level, then its falling pieces

  // --- the player; moves start in the next step ---
  void OnBeginDrag(int row, int col, board::Direction direction, board::Tiled* neighbor = nullptr);
  void OnDoubleClick(int row, int col);
  bool IsReady() const {  // for a move
    return GameState() == board::LevelPlayState::enPlay && State == board::CurLevelState::None &&
           CurrentLevelLimit() > 0 && !InMapChanging;
  }

  void AddPaidMoves(int count);  // at any time; nothing without a level

  RecordLevelData Record() const;  // of the board at rest

  // --- end ---
  bool IsOver() const { return m_isOver; }  // won or lost, and the board has done its work
  void OnQuit(bool levelSuccess);
  bool IsPassLevelSuccess() const { return m_isPassLevelSuccess; }
  void KeepRemainSteps() { m_remainSteps = CurrentLevelLimit(); }  // it is won: the bonus uses them up
  int RemainSteps() const { return m_remainSteps.value_or(CurrentLevelLimit()); }
  int CurUseStepOfEnd() const { return TotalMoves() - RemainSteps(); }
  const WinCoins& Coins() const { return m_coins; }
  int GetCurrentLevelCoinCount() const { return m_coins.Total() + CollectCoin; }
  int CoinsOfWinNow() const;  // that a win at this moment brings at least; before the bonus begins

  bool ExtraMoveShouldShow = false;  // the player is offered more moves, before the first one

  // --- to be seen ---
  // The board lies under this node and this camera looks at it; both stand in the middle of the world. To be
  // called before PrepareGame; null: unseen again.
  void ShowIn(engine::Node* scene, engine::Camera* camera);
  void OnScreenResolutionChanged();

  const config::LevelScriptable& CurrentLevelScriptable() const { return m_level; }
  // The same as Shared, for what concerns the whole level: a next board leaves it as it is.
  template <class Data>
  Data& OfLevel() {
    static char key;
    std::shared_ptr<void>& data = m_ofLevel[&key];
    if (!data) data = std::make_shared<Data>();
    return *static_cast<Data*>(data.get());
  }
  void OnSwitchPlayState(board::LevelPlayState state) override;

 private:
  friend class core::SingletonBase<LevelManager>;
  LevelManager();
  ~LevelManager() override;
  struct Move {
    int row, col;
    board::Direction direction;  // None: a tap
    board::Tiled* neighbor;
  };
  bool Build(int seed, const RecordLevelData* record);
  void OpenBoard(int index, const std::function<void()>& create) override;
  void GoOnFrom(const RecordLevelData& record);
  void Step(float seconds);
  void StartMoves();
  bool HasInitFalling() const;
  void InitBoost();
  void EnterPlay();
  void Quit();
  void QuitBoard();
  void FitBoard();
  std::function<void()> Then(board::LevelPlayState next);

  // For the board.
  void OnTargetCompleted() override;
  void OnBonusTimeState() override;
  void SaveLevelData() override;
  void CollectBaseBlock(int blockId) override;
  void OnKiteArrived(const board::Tiled& cell) override;
  void OnObstacleReached() override;
  int GetBoosterConvertCoins(int blockId) override { return m_coins.OfBlock(blockId); }
  void AddConvertCoins(int count) override { m_coins.Add(count); }
  int DrawConvertBooster() override;

  config::LevelScriptable m_level;
  WinCoins m_coins;
  std::map<const void*, std::shared_ptr<void>> m_ofLevel;
  std::vector<Move> m_moves;
  engine::Ref<engine::Camera> m_camera;
  std::unique_ptr<TiledMapTouchHandler> m_touch;
  bool m_isOver = false, m_isPassLevelSuccess = false;
  int m_seed = 0;
  std::optional<int> m_remainSteps;
  bool m_isGoingOn = false;  // from a record, until the player may move
  bool m_isRestart = false;
  bool m_isBoosterPlaced = false, m_isUnlockShown = false, m_isStabled = false;
  board::Delay m_boosterTimer;
};

}  // namespace level

#pragma once
// What the board knows of the level it belongs to. level::LevelManager is the one that runs the game; tests
// may use a plain one. Features that steer or record a level hang in at the small interfaces below, whose
// defaults answer "nothing".
//
//   Level().RandomRange(0, count)      every choice that changes the board
//   Level().Map()                      the board
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "board/effects/targets/SameColorSquareChaseData.h"
#include "board/map/LevelStage.h"
#include "core/LevelRandom.h"
#include "engine/base/Fields.h"

namespace config {
struct LevelScriptableData;
struct TargetData;
enum class LevelDifficulty;
enum class MainLevelType;
}  // namespace config

namespace board {

class Blocker;
class DropColors;
class MultiBoardScrollHelper;
class Tiled;
class TiledMap;
struct MatchTipsData;
enum class EffectType : int;

enum class LevelPlayState : int {
  enNone = 0,
  enInit = 1,
  enPrepare = 2,
  enOpenInsidePanel = 3,
  enFlyAnim = 4,      // the targets are shown
  enInitFalling = 5,  // the first pieces drop in
  enBoostBorn = 6,    // boosters chosen before the level are placed; every settled move passes here
  enBoostUnlock = 7,
  enBoostStreakShow = 8,
  enPlay = 9,           // the player may move
  enSkipComplete = 10,  // the end of a won level is cut short
  enQuit = 12,
  enBoostTips = 13,
  enRecordData = 14,
  enGameAccelerationGuide = 15,
};
enum class CurLevelState : int { GiveUp = -1, Lose = 0, Win = 1, None = 999 };

// A feature that steers which colours drop in: the difficulty model, mostly. 0: no opinion.
struct DropSteering {
  virtual ~DropSteering() = default;
  virtual int TryGetNearDefeatSameColorDropId(int /*column*/) { return 0; }
  virtual int TryGetAreaConposeID(const Tiled* /*landing*/) { return 0; }
  // A colour for the cell where the next piece lands; `avoid` set when only the neighbours' colours are
  // known.
  virtual int PlannedColor(const Tiled* /*landing*/) { return 0; }
  virtual bool HasPlan() { return false; }
  // More of a colour that obstacles still need; added to its weight, 100 for any.
  virtual int GetCollectColorDropProOffset(float /*probability*/) { return 0; }
  virtual bool IsFirstBlockControlSwitch() { return false; }
  virtual bool IsCheckRegenCompPos() { return false; }  // the first swap shall reach an obstacle
};

// Records a level move by move, and gives the pieces and targets of a recorded one back. Nothing: no record.
struct MoveLog {
  virtual ~MoveLog() = default;
  virtual std::optional<int> OriginBlockerId(int /*guid*/) { return {}; }  // of a cell at the start
  virtual bool HasSeedData() { return false; }
  virtual std::optional<int> DroppedBlockerId(int /*guid*/) { return {}; }  // next from an entry cell
  virtual void AddDropped(int /*guid*/, int /*id*/) {}
  virtual std::optional<int> TargetTiled() { return {}; }  // next cell that was flown to or thrown into
  virtual void AddTargetTiled(int /*guid*/) {}
  virtual std::optional<int> TargetBlockColor() { return {}; }  // of the next sugar
  virtual void AddTargetBlockColor(int /*color*/) {}
  virtual void AddSwap(const Tiled& /*from*/, const Tiled& /*to*/) {}
  virtual void AddDoubleClick(const Tiled& /*cell*/) {}
  virtual void TakeBackSwap() {}
  virtual void AddMoves(int /*count*/) {}        // the player went on with a lost level
  virtual void AddHint(bool /*hasFewMoves*/) {}  // he was shown a move
};

// What the board asks of the game around it.
struct LevelFeatures {
  virtual ~LevelFeatures() = default;
  virtual bool IsGuiding() { return false; }        // a guide leads the player
  virtual bool IsBoosterHinted() { return false; }  // one that would end the level is pointed at
  virtual bool IsBoosterInHand() { return false; }
  // The move that ends the level, if a single one does.
  virtual std::optional<MatchTipsData> LastMove();
  // How many of a target each one counts for; buffs let it be several.
  virtual int CountsFor(int /*targetId*/) { return 1; }
  // The pieces to which moves go first that are left at the end; 0: to any.
  virtual int FirstStarColor() { return 0; }
  virtual bool IsPhoneWeak() { return false; }  // it is shown less
  // What grows at the board's feet, as around the place behind it: leaves_<it>_tuft. Empty: nothing.
  virtual std::string LeafOfPlace() { return {}; }
};

// Follows the ducks of a level over all its boards.
struct DuckProgress {
  virtual ~DuckProgress() = default;
  virtual void OnDuckCollectionStarted() {}    // water has reached one
  virtual void OnDuckCollected() {}            // it counts for the level's target; once for each
  virtual void OnDuckCollectionCompleted() {}  // it has left the board, and its flight has ended
};

// Called in the level's fixed step while it is on the list: flights, bees, the board's shake.
struct IUpdateMono {
  virtual ~IUpdateMono() = default;
  virtual void OnFixedUpdateCustom(float seconds) = 0;
};

// Counters and lists that the board, effects and the level share. All start anew with each level. Those of
// obstacles stand in blockers/core/ObstacleCounters.h, or with their kind: see Shared below.
struct LevelCounters {
  int BlockDestroyCount = 0, OneStepChangedTileNum = 0;
  int WaitTimes = 0;  // pieces collected together leave one after the other
  int CurLevelShuffleTime = 0;
  int SameColorTriggeringCount = 0;  // whole-board effects that run; landing pieces wait for them
  bool IsSuperColorSuper = false;    // two super lollipops clear the board
  int CollectCoin = 0;               // coins collected in this level, paid with its win
  bool IsShuffing = false, UseBoostInGame = false, IsTargetCompleted = false;
  bool IsDecrLevelLimitByEffect = false;  // the move is counted when the effect that made it has ended
  bool SquareCheckSpecialBlock = false;
  std::vector<Tiled*> SelectTiledList;  // cells reserved by spawners and effects
  std::vector<Tiled*> ForbidSquareTiledList, BoxGlovesPathTiledList;
  std::vector<int> EffectOriginTiledGuidList;
  std::vector<int> CoffeeMakerFirstTargetList;  // cells that houses throw at first; each once
  std::vector<Tiled*> SuperSquareForbidAreaSelectTiledList, SuperSquareForbidLineSelectTiledList;
  board::SameColorSquareChaseData SamecolorSquareChaseData;  // the swarm that a lollipop has made
  std::map<int, int> CollectColorCount;                      // pieces of a colour that obstacles still need
};

class LevelContext : public LevelCounters {
 public:
  LevelContext();
  virtual ~LevelContext();
  LevelContext(const LevelContext&) = delete;
  LevelContext& operator=(const LevelContext&) = delete;

  // --- the level being played ---
  TiledMap& Map() const { return *m_map; }
  const config::LevelScriptableData* CurrentLevelScriptableData = nullptr;  // the board in play
  std::vector<config::TargetData>* TargetDataList = nullptr;                // of the board in play
  int UnlockMapIndex = 0, BoardCount = 1;                                   // which of the level's boards
  bool HasNextMap() const { return UnlockMapIndex + 1 < BoardCount; }
  bool InMapChanging = false;  // the level moves on to its next board; nobody may touch this one
  MultiBoardScrollHelper& MultiBoardScroll() const { return *m_multiBoardScroll; }
  // Takes the board down and makes another one of the level's the one in play; `create` builds it.
  virtual void OpenBoard(int index, const std::function<void()>& create);
  int OpenLevel = 0;
  config::MainLevelType LevelType() const;
  config::LevelDifficulty Difficulty() const;

  // --- draws ---
  core::LevelRandom Random;
  DropColors& Colors;
  int RandomRange(int min, int max) { return Random.Next(min, max); }
  float RandomRange(float min, float max) { return Random.Next(min, max); }

  // --- how it stands ---
  CurLevelState State = CurLevelState::None;
  LevelPlayState GameState() const { return m_playState; }
  virtual void OnSwitchPlayState(LevelPlayState state) { m_playState = state; }
  bool IsStuck = false;  // lost, as no shuffling makes a move: the same try goes on with a new board
  bool IsTriggerImmediateEffect() const { return State != CurLevelState::Win; }

  // --- moves ---
  int CurrentLevelLimit() const { return m_levellimit; }  // left
  void SetCurrentLevelLimit(int moves);
  // What the player's cards add to special pieces, while they last; set before the level begins.
  struct SuperCardBuffs {
    bool SuperPropeller = false;  // squares send more planes
    bool SuperBomb = false;       // two bombs blast twice
    bool SuperRocket = false;     // two lines clear the diagonals as well
    bool GhostPlane = false;      // a plane that has landed sends another one
    FIELDS(SuperPropeller, SuperBomb, SuperRocket, GhostPlane)
  } SuperCardBuff;
  int AwardMoves = 0, ProtectExtraSteps = 0, PendingPreGameSteps = 0;
  int TotalMoves() const;
  int CurUseStep() const { return TotalMoves() - m_levellimit; }
  int CombCount() const { return m_combCount; }
  void SetCombCount(int count);  // with its sound
  bool MovingCanMatch() const { return m_movingCanMatch; }
  void SetMovingCanMatch(bool can);  // whether another swipe may join the move; never on a board with belts

  // --- told by the board ---
  virtual void OnTargetCompleted() {}
  virtual void OnBonusTimeState() {}
  virtual void SaveLevelData() {}
  virtual void CollectBaseBlock(int /*blockId*/) {}     // one left the board, for the level's counts
  virtual void OnKiteArrived(const Tiled& /*cell*/) {}  // made by a match or not; while targets are left
  virtual void OnObstacleReached() {}  // one was hit, or has taken a piece: the move isn't in vain
  // A special piece went off, or a pair of them; for the level's counts, and events that collect there.
  virtual void CollectCombinationEffect(EffectType /*type*/, const Tiled& /*orign*/, const Tiled* /*other*/) {
  }
  // Coins for a special piece destroyed at the end of a won level.
  virtual int GetBoosterConvertCoins(int /*blockId*/) { return 0; }
  virtual void AddConvertCoins(int /*count*/) {}
  virtual int DrawConvertBooster();  // the special piece that a move left at the end becomes
  int TakeCollectWaitFlyTime() { return WaitTimes++; }  // in steps of 0.03 s
  void AddEffectOriginTiled(const Tiled& tiled);
  void RemoveEffectOriginTiled(const Tiled& tiled);
  // Cells taken by an effect: others leave them alone. One may be taken several times.
  void SelectTiled(Tiled& tiled) { SelectTiledList.push_back(&tiled); }
  void DeselectTiled(const Tiled& tiled);
  // Nothing falls there meanwhile, either.
  void Reserve(Tiled& tiled);
  void Release(Tiled& tiled);
  bool IsSelected(const Tiled& tiled) const;

  // What a few kinds share in this level and nobody else knows: a struct in their own header, made when it is
  // first asked for and gone with the level. Level().Shared<CandyChains>().waiting
  template <class Data>
  Data& Shared() {
    static char key;
    std::shared_ptr<void>& data = m_shared[&key];
    if (!data) data = std::make_shared<Data>();
    return *static_cast<Data*>(data.get());
  }

  // --- things that run with the level ---
  void AddUpdateMono(IUpdateMono* script);
  void RemoveUpdateMono(IUpdateMono* script);
  void FixedUpdateMono(float seconds);

  // --- who else has a say; never null ---
  LevelStage& Stage() const { return *m_stage; }
  void SetStage(std::unique_ptr<LevelStage> stage);  // null: the default
  DropSteering& Steering() const { return *m_steering; }
  void SetSteering(std::unique_ptr<DropSteering> steering);
  MoveLog& Log() const { return *m_log; }
  void SetLog(std::unique_ptr<MoveLog> log);
  DuckProgress& Ducks() const { return *m_ducks; }
  void SetDucks(std::unique_ptr<DuckProgress> ducks);
  LevelFeatures& Features() const { return *m_features; }
  void SetFeatures(std::unique_ptr<LevelFeatures> features);

 protected:
  void ResetLevel();  // counters, lists and results; the interfaces stay
  void ResetBoard();  // of these, what belongs to the board alone

 private:
  std::unique_ptr<TiledMap> m_map;
  std::unique_ptr<MultiBoardScrollHelper> m_multiBoardScroll;
  std::unique_ptr<LevelStage> m_stage;
  std::unique_ptr<DropSteering> m_steering;
  std::unique_ptr<MoveLog> m_log;
  std::unique_ptr<DuckProgress> m_ducks;
  std::unique_ptr<LevelFeatures> m_features;
  std::unique_ptr<DropColors> m_colors;
  std::map<const void*, std::shared_ptr<void>> m_shared;
  std::vector<IUpdateMono*> m_updateMono;  // null where one left while the list ran
  bool m_isUpdating = false;
  LevelPlayState m_playState = LevelPlayState::enNone;
  int m_levellimit = 0, m_combCount = 0;
  bool m_movingCanMatch = true;
  LevelContext* m_previous;
};

// The level that runs.
LevelContext& Level();

}  // namespace board

#pragma once
// Whatever lies on a cell: the coloured pieces, the special ones, every obstacle in every layer.
//
// Owned for good by BlockerManager, which hands the same objects out again and again: keep a plain pointer
// while you work, and a BlockerRef over any wait. Its cell is SelfTiled. A piece that falls or can be swapped
// is the cell's CanMoveBlocker; everything else is in its BlockerList.
//
//   built     BlockerManager::Build → Build → OnCreated      the row is read, the view shown
//   hit       DecrHP, then Destroy(cell)                      always these two, in this order
//   a stage   Destroy answers the blocker itself: it stays, as its parent id
//   gone      Destroy answers null; the body leaves after the row's CrushTime, and the board waits for it
//
// A kind is a row in the block table, a line in Register.cpp and overrides of the hooks below; what it means
// to others stands in KindTraits.cpp. Rules never read the view: the same level plays without any.
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "board/blockers/core/BlockTable.h"
#include "board/cells/Direction.h"
#include "board/effects/EffectType.h"
#include "board/falling/Delay.h"
#include "engine/base/Math.h"

namespace config {
struct LevelBlockData;
}

namespace board {

class BlockerMemory;
class BlockerMono;
struct CollectData;
class Tiled;

// How a blocker appeared. Special pieces made by a lollipop aren't set off by chain reactions.
enum class BornEffect : int {
  none = 0,
  samecolor = 1,
  commonBorn = 2,
  boost = 3,
  bonestime = 4,
  sevenwins = 5,
  supersamecolor = 6,
  discoBall = 7,
};
// Which neighbouring chameleons take the colour of a crushed piece.
enum class EnChangeColorState : int {
  Normal = 0,
  NotHor = 1,
  NotHorAndTop = 2,
  NotHorAndBottom = 3,
  NotVer = 4,
  NotVerAndLeft = 5,
  NotVerAndRight = 6,
  NotAll = 7,
};
// What happens to a blocker at which a square piece flies.
enum class SquareBlockStateChangeType : int { None = 0, Switching = 1, Falling = 2, Pop = 3, Destroy = 4 };

class Blocker {
 public:
  virtual ~Blocker();
  Blocker(const Blocker&) = delete;
  Blocker& operator=(const Blocker&) = delete;

  // --- what it is ---
  int Id() const { return m_id; }      // changes when a kind with stages steps down
  int Guid() const { return m_guid; }  // of this life of the object
  const BlockScriptableData& TableData() const { return *m_tabledata; }
  BlockLayer Layer() const { return m_tabledata->layer(); }
  BlockType GetBlockType() const { return m_tabledata->type(); }
  BlockSubType SubType() const { return m_tabledata->subType(); }
  BlockerClassType ClassType() const { return m_tabledata->blockerType(); }
  int ParentId() const { return m_parentId; }  // what it turns into; below 1: nothing
  bool IsHasAttribute(BlockerAttribute a) const { return m_tabledata->AttributeBits() >> int(a) & 1; }
  bool IsDestroy() const { return m_isDestroy; }
  bool IsGone() const { return m_isDestroy || IsTabDestroy; }  // or as good as gone: nothing hits it any more
  bool IsNoColor() const { return SubType() == BlockSubType::Special; }  // a special piece
  bool IsEffectOfTrigger() const { return IsNoColor(); }                 // one that can go off
  virtual bool IsBaseBlocker() const { return false; }                   // a plain coloured piece
  virtual bool IsMultiTiledCom() const { return false; }  // the part of an obstacle that covers several cells

  // --- state that others set ---
  Tiled* SelfTiled = nullptr;            // null once it is off the board
  Tiled* ShuffledBeforeTiled = nullptr;  // where it stood when the running shuffle began
  int CurHP = 1;
  int BufCount = 0;           // hits of this step that it has not consumed
  bool Marked = false;        // reserved by an effect or a spawner
  bool CrushState = false;    // an effect is crushing it
  bool IsTabDestroy = false;  // its end is decided but still runs
  bool IsMarkLocked = false;  // an effect hit the cover over it
  bool IsCompose = false, IsAround = false;
  bool IsPlayCollect = true, IsPlayAroundEffect = true;
  bool IsAlreadyCheckMatch = false;
  int MatchGuid = 0;  // of the match in which it was crushed
  EnChangeColorState ChangeColorState = EnChangeColorState::Normal;
  BornEffect BornEffectType = BornEffect::none;
  bool IsBornOfLollipop() const {
    return BornEffectType == BornEffect::samecolor || BornEffectType == BornEffect::supersamecolor;
  }
  bool Falling = false;
  bool IsSwitching() const { return m_isSwitching; }
  void SetSwitching(bool switching);

  // Parts of an obstacle over several cells answer for their owner.
  virtual int Color() const { return m_color; }           // a plain piece's id; 0 for none
  virtual bool MarkMatch() const { return m_markMatch; }  // hit in this step
  virtual void SetMarkMatch(bool hit) { m_markMatch = hit; }
  virtual EffectType MatchEffectType() const { return m_matchEffectType; }  // what hit it last
  virtual void SetMatchEffectType(EffectType type) { m_matchEffectType = type; }
  virtual bool IsTriggerEffect() const { return m_isTriggerEffect; }  // taken by an effect in this step
  virtual void SetTriggerEffect(bool taken) { m_isTriggerEffect = taken; }

  // --- life ---
  virtual void Reborn(int id, int parent);          // from the pool, as new
  void Build(const config::LevelBlockData* saved);  // by BlockerManager; `saved` when a game is restored
  virtual void OnCreated(const config::LevelBlockData* /*saved*/) {}
  // What it keeps between two starts of the game, beside its id and its hits: memory("EndTiledGuid", m_end).
  // The same lines write it and, before OnCreated, read it.
  virtual void Remember(BlockerMemory& /*memory*/) {}
  config::LevelBlockData GetRecordBlockerData();
  virtual void LayOver(Tiled& /*anchor*/) {}  // an obstacle over several cells puts its parts into them
  virtual void OnDestroyObj(bool isQuit);     // the view ends; the object goes back to its pool

  // --- the course of a level; one over several cells hears each of these once, not its parts ---
  virtual void OnBoardBuilt() {}                             // the whole board stands
  virtual void OnMoveBegins() {}                             // the player's, or a booster's
  virtual void OnMoveCounted(bool /*isLastMove*/) {}         // the limit has gone down by one
  virtual void OnBoardSettled() {}                           // the move is over, and nothing stirs
  virtual void OnTargetCollectComplete(int /*targetId*/) {}  // the last one of that target is collected

  // --- a hit ---
  virtual bool CanReceiveGameplayDamage() const { return true; }
  virtual bool TakesBoosters() const;  // false: one would be wasted on it
  virtual void DecrHP();
  virtual bool SurvivesMatch() { return false; }  // a chameleon's first match only gives it its colour
  void ResetMarkMatch();                          // takes a hit back
  // Both answer what is left on the cell: this blocker, or null. One that is gone already stays as it is.
  Blocker* Destroy(Tiled* tiled);                     // one stage
  Blocker* OnRealDestroy(Tiled* tiled);               // all that remain
  void ImediateDestroyWithoutOther(bool needTarget);  // at once and quietly
  void ImediateDestroyWithoutTriggerFalling(bool needTarget, bool isShowDes, bool needFalling);
  void DelayCheck(float delayTime);  // looks for a match on its cell a little later

  // --- what it allows; the row's flags unless a kind says otherwise ---
  virtual bool CanMatch() const { return ActiveMatch() || PassiveMatch(); }
  virtual bool ActiveMatch() const { return Has(FirstActionType::Match); }          // when lined up
  virtual bool PassiveMatch() const { return Has(FirstActionType::PassiveMatch); }  // is hit by one beside it
  virtual bool NearMatch() const { return Has(FirstActionType::NearMatch); }
  virtual bool CanMove() const { return Has(FirstActionType::Move); }
  virtual bool IsSticky() const { return Has(FirstActionType::Sticky); }  // a wrapper with a piece inside
  virtual bool ForbidSwitch() const { return Has(FirstActionType::ForbidSwitch); }
  virtual bool ForbidGravity() const { return Has(FirstActionType::ForbidGravity); }
  virtual bool ForbidCross() const { return false; }  // a border: nothing passes
  virtual void OnBothSidesHit() {}  // one that effects can break: it falls with the next hit
  bool ForbidMove() const { return !m_isDestroy && ForbidSwitch() && ForbidGravity(); }
  bool CanBlock() const { return Has(FirstActionType::Block); }
  bool CanRecycle() const { return Has(FirstActionType::Recycle); }
  bool Occupy() const { return !m_isDestroy && Has(FirstActionType::Occupy); }
  bool IsNotTriggerMatched() const { return !MarkMatch() && !CrushState; }
  bool IsMarked() const { return MarkMatch() || CrushState || Marked; }
  bool IsCanSwitch() const { return !IsMarked() && !Falling && !IsMovableMultiTiledBlk(); }
  virtual bool CanBeReplaced() const { return true; }  // by what an obstacle throws there
  virtual bool IsRemindable() const { return true; }   // the board may point at it as a target
  virtual bool CanShuffle() const { return true; }
  virtual bool BlocksBonusStar() const { return false; }  // a cover under which no bonus special is born
  // A closed cover: nothing under it is seen, whatever falls in. When that changes: Tiled::RefreshDisplay.
  virtual bool HidesCell() const { return false; }
  bool IsCanDestroyToptopBlocker() const { return Layer() == BlockLayer::TopTop && CanMatch(); }
  virtual bool IsCanCrushBottomBlocker() const;  // a crush here also reaches the floor
  bool CanBeBaseBlockerMultipleTimesDestroy() const;

  // --- effects ---
  virtual bool OnTriggerEffect();     // a special piece goes off; false for anything else
  virtual void OnLineCrushTrigger();  // a line passes
  virtual void OnAreaCrushTrigger();  // an area reaches it
  void OnEffectFinished() { IsMarkLocked = false; }
  virtual bool HasSpecialTriggerAroundDestroy() const { return false; }
  virtual void SpecialTriggerAroundDestroy(bool isSameColor, int guid, int color);
  // Of an obstacle over several cells: whether this effect may hit it, once; and that the effect has ended.
  virtual bool CheckCanAddDestroy(int /*guid*/) { return true; }
  virtual void ForgetTriggerEffect(int /*guid*/) {}
  virtual bool ChangeColor(int /*color*/) { return false; }                    // a chameleon takes it
  virtual bool SpreadTo(Tiled& /*dest*/, Direction /*way*/) { return false; }  // jam flows there by itself

  // --- square pieces that fly at it ---
  bool IsSquareTarget() const { return m_squareTargetStatus > 0; }
  void SetSquareTarget(bool target);
  virtual int SquareTargetStatus() const { return m_squareTargetStatus; }
  struct Selectable {
    bool canSelect = false;      // one may choose it
    bool isDestroyable = false;  // and what lies under it is open to others when none may
  };
  virtual Selectable IsCanSelectTiled() const;
  bool IsCanSquareSelect() const { return IsCanSelectTiled().canSelect; }
  virtual bool CheckSquareTarget() const { return true; }
  virtual Tiled* GetSquareTargetTiled() { return SelfTiled; }  // where to fly for it; null: nowhere
  virtual bool CheckMulSelectWithSquare() const;               // one more may, though others are on their way
  virtual Blocker& Entity() { return *this; }                  // of a part: the whole obstacle
  virtual bool GetTiledSquareTargetSame() const { return false; }  // one flies at a part that stands for this
  void CheckBlockSquareStateChange(SquareBlockStateChangeType type);

  // --- drops ---
  // Whether it is one of those of which a level lets so many in: kinds with several ids count together.
  virtual bool CountsAsDrop(int dropId) const { return dropId == m_id; }

  // --- targets of the level ---
  virtual int GetCollectTargetId() const;  // which it counts for; -1 for none
  // Whether a hit here helps with that target.
  virtual bool IsSpecialMatchTarget(int targetId) const {
    return targetId == m_id || targetId == GetCollectTargetId();
  }
  virtual bool IsDecrTargetCountOnDestroy() const { return true; }  // false for kinds that count themselves
  virtual bool DecrNeedTargetCount();                               // counts it; whether it did
  // Its flight to the target panel, for a kind that takes a path, a time or a size of its own.
  virtual void OnCollectSetSpecialCollectData(CollectData& /*flight*/) const {}
  // Obstacles that eat pieces register with TiledMap::AddCollector; the first that takes one has it.
  virtual bool TryCollect(Blocker& /*piece*/) { return false; }

  // --- falling ---
  virtual void StartFalling();
  virtual void StopFalling(Direction toDir);
  virtual bool IsMovableMultiTiledBlk() const { return false; }  // falls as one over several cells
  virtual bool CheckCanFalling() const { return true; }          // of such a one
  virtual bool IsEndFall() const { return true; }
  virtual void BeginFallRemoveBlock() {}
  virtual void LetFallWhenGone(Tiled& tiled);       // it has left this cell: pieces fall there again
  virtual bool IsCatcher() const { return false; }  // a hat, which takes some of the pieces that fall in
  virtual bool Catches(const Blocker* /*piece*/) const { return false; }

  // --- where it is: on the board, in its own units ---
  engine::Vec3 LocalPosition() const { return m_position; }
  void SetLocalPosition(engine::Vec3 position);
  engine::Vec3 Position() const;  // in the world

  // --- looks; all do nothing while the board isn't shown ---
  BlockerMono* Mono() const { return m_mono; }  // null while it isn't
  virtual void SetActive(bool active);
  virtual std::string GetMainSprite() const;
  virtual void ChangeSortLayer(std::string_view layer);
  virtual void PlayMatchTipsAnimation(Direction dir);
  virtual void StopMatchTipsAnimation();
  virtual void PlayForbidSwitchAnim(Direction dir);
  virtual void PlayMoveDirectionTipsAnimation();
  virtual void OnPlayDropEndAnimation(Direction dir);
  virtual void PlayFlyEndAnimation(Direction dir) { PlayDropEndAnimation(dir); }
  virtual void PlayAppearSound() {}
  virtual bool IsDestroyPlayCrushParticle() const { return true; }
  void PlayDropEndAnimation(Direction dir);
  void PlayTeleportAnimation(bool isIn);
  void PlayLineRebound(Direction dir);
  void PlayCommonAnimation(std::string_view clip);
  void PlayCrushParticle(bool isPlaySound);
  void PlayBornEffect();
  void DisableSameColorCrushAnim();
  virtual void PlaySameColorCrushShakeAnim(bool isPlayEffect);

 protected:
  explicit Blocker(int id);  // its kind's constructor takes the id; BlockerManager makes it
  bool Has(FirstActionType action) const { return m_tabledata->HasAction(action); }
  void SetTabledata(int id);  // becomes that id, with its row, colour and parent id
  void Become(int id);  // another stage of the same obstacle; takes one hit off those it still has to answer
  bool StepDown();      // becomes its parent id; false at the last stage

  void MarkHit();  // by a kind whose DecrHP counts in its own way

  // --- the answer to a hit; never asked of one that is gone ---
  virtual Blocker* DestroyStage(Tiled* tiled) { return RealDestroy(tiled); }
  virtual Blocker* DestroyAll(Tiled* tiled) { return RealDestroy(tiled); }
  Blocker* RealDestroy(Tiled* tiled);
  Blocker* End();  // the same on its own cell, decided for good

  // --- what ends with this life at the latest, whoever forgets it ---
  class Timer : public Delay {  // a member: Timer m_shake{*this};
   public:
    explicit Timer(Blocker& owner) { owner.m_timers.push_back(this); }
  };
  void Later(float seconds, std::function<void()> then);  // once, without a member
  FallingHold m_hold;                                     // while it keeps the board from resting

  void ShowAnew();         // something that is seen of it has changed
  virtual void OnShown();  // the icon of its row, in the layer of its row, unless an obstacle says otherwise
  virtual std::string PrefabName() const { return m_tabledata->data.PerfabName; }
  virtual std::string EffectPath() const { return m_tabledata->data.EffectPath; }  // shown when it is crushed

  int m_curParent = -1;  // what it was made with: the piece inside a wrapper, the piece a special came from

 private:
  friend class BlockerManager;
  friend class IdleClips;
  void EndLife();
  void PlayOnce(std::string_view clip);  // and goes on with its loop
  void DelayDestroyObj();
  void OnDelayDestroyBody();
  void UnlinkCanMoveBlocker();
  void CountCollected();
  void TakeView();
  void ReturnView();

  std::unique_ptr<Blocker> (*m_make)(int id) = nullptr;  // its class, and its pool
  int m_id = -1, m_guid = 0, m_parentId = 0, m_color = -1;
  const BlockScriptableData* m_tabledata = nullptr;
  bool m_isDestroy = false, m_markMatch = false, m_isTriggerEffect = false, m_isSwitching = false;
  EffectType m_matchEffectType = EffectType::None;
  int m_squareTargetStatus = 0;
  Direction m_toDir = Direction::None;
  engine::Vec3 m_position;
  BlockerMono* m_mono = nullptr;
  std::vector<Delay*> m_timers;
  Timer m_delayDestroyTimer{*this}, m_delayCheckTimer{*this};
};

}  // namespace board

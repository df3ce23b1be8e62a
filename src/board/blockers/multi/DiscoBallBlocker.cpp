/*
 * Shows its hits as lights and, after the last one, gives all pieces of one colour another. From
 * there on timers lead from step to step: CheckPop looks for colours, CheckPopSuccess claims them
 * and the cells, ThrowTails sends a tail to each cell, and OnPopSucCallBack and OnSettled finish
 * each cell by itself. DestroySelfBlock takes the ball off the board before the pieces change, but
 * the object has to live on until m_totalPopCount reaches zero and End() is called. Claimed() is
 * shared by all balls of the level.
 */
#include "board/blockers/multi/DiscoBallBlocker.h"

#include <algorithm>

#include "board/blockers/single/JellyBlocker.h"
#include "board/falling/DropColors.h"
#include "board/falling/JuiceFlow.h"
#include "board/map/LevelContext.h"
#include "board/map/TiledMap.h"
#include "board/view/BlockerMono.h"
#include "board/view/TiledMapMono.h"
#include "config/tables/IconTable.h"

namespace board {
namespace {

// Seconds.
constexpr float kBreaks = 0.733f, kAsksAgain = 0.5f, kShowsColor = 1.467f, kTailFlies = 0.5f, kSettles = 0.6f,
                kMatchesAgain = 0.02f;
// CheckPop looks once at first and once more for each try, so five times with four waits of half a
// second: it gives up after about two seconds.
constexpr int kTries = 4, kLights = 8;
constexpr int kSoundBallHit = 784, kSoundBallBreaks = 785, kSoundShows = 786, kSoundTail = 787,
              kSoundEnds = 788;
constexpr int kVibrateSelected = 119, kVibratePop = 158;
constexpr int kTailIcon = 910433, kTailOrder = 1500;

// Balls that work at the same time: the second of a ball's two colours is one that no other has taken.
struct ClaimedColors {
  std::vector<int> colors;
};
std::vector<int>& Claimed() { return Level().Shared<ClaimedColors>().colors; }

int ColorsOnBoard() {
  const std::vector<int>& colors = Level().Colors.ColorLimitList();
  // A colour that the level allows counts only if at least one piece of it is found.
  return int(std::count_if(colors.begin(), colors.end(),
                           [](int color) { return !Level().Map().GetBlocksByBaseID(color, true).empty(); }));
}

}  // namespace

void DiscoBallBlocker::Reborn(int id, int parent) {
  MultiTiledBlocker::Reborn(id, parent);
  m_color = m_lessColor = -1;
  m_PopTiledList.clear();
  m_totalPopCount = 0;
}

void DiscoBallBlocker::OnShown() {
  Mono()->ShowPart("Colored", false);
  RefreshLightEffect();
}

void DiscoBallBlocker::RefreshLightEffect() {
  if (!Mono()) return;
  // The lights show hits taken, not hits left: with CurHP 8 none is on, with CurHP 5 Light1 to
  // Light3, with CurHP 0 all eight.
  for (int i = 0; i < kLights; ++i) Mono()->ShowPart("Light" + std::to_string(i + 1), i < kLights - CurHP);
}

// --- hits ---

void DiscoBallBlocker::DecrHP() {
  // Once the ball is gone, further hits take nothing off.
  if (!IsGone()) MultiTiledBlocker::DecrHP();
}

Blocker* DiscoBallBlocker::DestroyCom(MultiTiledComBlocker& part) {
  SetMarkMatch(false);  // the same move may hit it again
  Level().Stage().PlayLimitSound(kSoundBallHit);
  PlayCrushParticle(false);
  RefreshLightEffect();
  if (CurHP > 0 || !Level().IsTriggerImmediateEffect()) return &part;
  IsTabDestroy = true;
  m_hold = FallingHold::Take();
  PlayCommonAnimation("disco_ball_spins");
  Later(kBreaks, [this] {
    Level().Stage().PlayLimitSound(kSoundBallBreaks);
    CheckPop(kTries);
  });
  return &part;
}

Blocker* DiscoBallBlocker::RealDestroyCom(MultiTiledComBlocker& part) {
  // With no hits left, DestroyCom lights everything and goes straight to the last stage.
  CurHP = 0;
  return DestroyCom(part);
}

// --- its colour ---

// With less than two colours it waits a little for more.
void DiscoBallBlocker::CheckPop(int triesLeft) {
  const int color = Level().Map().GetMostBaseID({BlockerID::basepurpleid});
  // It takes two colours on the board, one to take and one to change.
  if (color > 0 && ColorsOnBoard() > 1) return CheckPopSuccess(color);
  if (triesLeft > 0) return Later(kAsksAgain, [=, this] { CheckPop(triesLeft - 1); });
  DestroySelfBlock();
  End();
}

void DiscoBallBlocker::CheckPopSuccess(int mostSameColorId) {
  m_color = mostSameColorId;
  Level().Stage().PlayLimitSound(kSoundShows);
  if (Mono()) {
    Mono()->ShowPart("Colored", true);
    Mono()->SetPartIcon("Color", GetBlockData(m_color)->data.IconId);
    Mono()->Play("disco_ball_shows_color");
  }
  // Its own colour is claimed before the search, so that the second colour can be neither this one
  // nor one that another ball works with.
  Claimed().push_back(m_color);
  m_hasClaimed = true;
  std::vector<Blocker*> pieces;
  m_lessColor = Level().Map().GetMostSameColorId(Claimed(), pieces);
  // There is nothing to change. The claim on m_color stays until OnDestroyObj gives it back.
  if (m_lessColor < 1) {
    DestroySelfBlock();
    End();
    return;
  }
  Claimed().push_back(m_lessColor);
  Claim(pieces);
  Later(kShowsColor, [this] { ThrowTails(); });
}

void DiscoBallBlocker::Claim(const std::vector<Blocker*>& pieces) {
  for (Blocker* piece : pieces) {
    Tiled* tiled = piece->SelfTiled;
    // ThrowTails claims a second time, and that list overlaps with the first. A cell taken twice
    // would be reserved twice and counted twice in m_totalPopCount.
    if (!tiled || std::find(m_PopTiledList.begin(), m_PopTiledList.end(), tiled) != m_PopTiledList.end())
      continue;
    m_PopTiledList.push_back(tiled);
    Level().Reserve(*tiled);
    Level().Stage().Vibrate(kVibrateSelected);
    tiled->CanMoveBlocker->Marked = true;  // it takes the colour, also where it is held by a cover
  }
}

void DiscoBallBlocker::ReleaseColors() {
  // The flag is cleared as it is read, so a second call does nothing; ThrowTails and OnDestroyObj
  // can both call this.
  if (!std::exchange(m_hasClaimed, false)) return;
  for (int color : {m_color, m_lessColor}) {
    // Just one entry goes for each colour. Two balls may have the same m_color, since CheckPop
    // doesn't look at the claims, and the entry of the other ball has to stay.
    auto at = std::find(Claimed().begin(), Claimed().end(), color);
    if (at != Claimed().end()) Claimed().erase(at);
  }
}

// --- the others take it ---

// Some have gone meanwhile, others have come.
void DiscoBallBlocker::ThrowTails() {
  DestroySelfBlock();
  // Pieces that came while the colour was shown are added while the colour is still claimed; only
  // then do other balls get it back.
  Claim(Level().Map().GetBlocksByBaseID(m_lessColor, true));
  ReleaseColors();
  // Cells whose piece has gone are given up: first released, then asked to fall, so that they
  // don't stay reserved for a change that won't come.
  std::erase_if(m_PopTiledList, [](Tiled* tiled) {
    if (tiled->CanMoveBlocker && tiled->CanMoveBlocker->CurHP > 0) return false;
    Level().Release(*tiled);
    tiled->CheckTriggerFall(true);
    return true;
  });
  m_totalPopCount = int(m_PopTiledList.size());
  if (m_totalPopCount < 1) {
    End();
    return;
  }
  TiledMapMono* view = Level().Map().Mono();
  for (Tiled* tiled : m_PopTiledList) {
    // The timer starts with or without a view, as the change itself doesn't depend on the picture.
    // It lasts as long as the flight, so the piece changes when the tail arrives.
    Later(kTailFlies, [=, this] { OnPopSucCallBack(*tiled); });
    if (!view) continue;
    view->Fly(config::GameTable::IconTableAsset.GetIcon(kTailIcon),
              {.StartPos = Position(),
               .EndPos = tiled->Position(),
               .CBTime = kTailFlies,
               .MaxScale = 1,
               .SortLayer = kTailOrder,
               .TrailPath = "DiscoBallTrail",
               .CurveType = CollectCurveType::enUIStraightMove});
  }
  Later(kTailFlies, [] { Level().Stage().PlayLimitSound(kSoundTail); });
}

void DiscoBallBlocker::OnPopSucCallBack(Tiled& tiled) {
  Level().DeselectTiled(tiled);
  // If there is juice where the ball stood, it spreads to each cell that a tail reaches.
  if (JuiceFlow::IsOn(*SelfTiled)) JuiceFlow::Fill(tiled);
  Blocker* piece = tiled.CanMoveBlocker;
  if (piece) piece->Marked = false;
  // A jelly stays a jelly and only takes the new colour. Anything else, an empty cell included,
  // goes through UpdateToSpecial.
  if (auto* jelly = dynamic_cast<JellyBlocker*>(piece)) {
    jelly->RefreshColor(m_color);
  } else {
    Level().Stage().Vibrate(kVibratePop);
    if (piece) piece->SetMatchEffectType(EffectType::DiscoBall);
    tiled.UpdateToSpecial(m_color, {.bornEffect = BornEffect::discoBall, .needTriggerVibrate = false});
    // The cell is asked again, because UpdateToSpecial may have put another piece there than the
    // one in piece.
    if (tiled.CanMoveBlocker) tiled.CanMoveBlocker->PlayCommonAnimation("DiscoBall_icon_change");
  }
  Later(kSettles, [this, &tiled] { OnSettled(tiled); });
}

void DiscoBallBlocker::OnSettled(Tiled& tiled) {
  tiled.SetMarked(false);
  tiled.CheckTriggerFall(true);
  if (tiled.CanMoveBlocker) tiled.CanMoveBlocker->DelayCheck(kMatchesAgain);
  // Each cell counts itself off, and the last one to settle ends the ball.
  if (--m_totalPopCount < 1) End();
}

// --- the end ---

// It is seen no more, and pieces fall into its cells; but it still has something to do.
void DiscoBallBlocker::DestroySelfBlock() {
  Level().Stage().PlayLimitSound(kSoundEnds);
  if (TiledMapMono* view = Level().Map().Mono()) view->ShowEffect("DiscoBallExplodes", LocalPosition());
  SetActive(false);
  RemoveAllCom(true);
}

void DiscoBallBlocker::OnDestroyObj(bool isQuit) {
  // This covers a ball that goes before ThrowTails has given its colours back.
  ReleaseColors();
  MultiTiledBlocker::OnDestroyObj(isQuit);
}

}  // namespace board

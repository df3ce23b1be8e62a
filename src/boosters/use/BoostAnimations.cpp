/*
 * Plays the four boosters as chains of timed stages. Each PlayAni shows its parts, starts tweens
 * and sets m_timer; the callback hits the board and sets the same timer for the next stage, until
 * Finish. As one timer carries the whole chain, stopping it in Recycle ends whatever stage is
 * pending. The tweens are only for show: timing and hit don't wait for them, so a missing part
 * changes nothing in the outcome. The shuffle differs, as its end comes from events of the board
 * and not from a timer alone.
 */
#include "boosters/use/BoostAnimations.h"

#include "assets/AssetManager.h"
#include "board/flights/FlightCurve.h"
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "engine/motion/Animation.h"
#include "engine/motion/Tween.h"
#include "level/LevelManager.h"

namespace boosters {

using board::TiledMap;
using core::EventDispatcher;
using engine::Ease;
using engine::Node;
using engine::On;
using engine::Vec3;
using level::LevelManager;

namespace {

constexpr int Audio_Match_hammer_hit = 206, Audio_Match_hammer_move = 583,
              Audio_Boosters_CrossFirecracker = 208, Audio_Boosters_Winnower = 209,
              Audio_Boosters_TNTBooster_B_Fly = 61, Audio_Boosters_TNTBooster_B_Bomb = 64;
constexpr int kVibrateThrow = 14, kVibrateCross = 16, kVibrateShuffle = 18;

TiledMap& Map() { return LevelManager::Instance().Map(); }
void Vibrate(int scene) { LevelManager::Instance().Stage().Vibrate(scene); }

// Takes a place in board space, as At and From give it, and does nothing for a part that the
// template lacks.
void Show(Node* part, Vec3 at) {
  if (!part) return;
  part->SetLocalPosition(at);
  part->SetActive(true);
}

}  // namespace

// ---------------------------------------------------------------- hammer

void BoostHammerMalletAnimation::PlayAni() {
  constexpr float kFlight = 0.33f, kSwing = 0.3f;  // seconds
  Sound(Audio_Match_hammer_move);
  if (Node* hammer = Part("Hammer")) {
    Show(hammer, From());
    hammer->SetLocalScale(0.7f);
    engine::TweenMove(hammer, At(), kFlight).SetEase(Ease::OutCubic);
    engine::TweenScale(hammer, 1, kFlight).SetEase(Ease::OutBack);
    if (auto* player = hammer->Get<engine::Animation>()) player->Play("boost_hammer_strike");
  }
  // Runs outside the check for the part, so the blow falls after 0.33 + 0.3 = 0.63 s even without
  // a hammer to see.
  m_timer.Start(kFlight + kSwing, [this] { Strike(); });
}

void BoostHammerMalletAnimation::Strike() {
  constexpr float kRest = 0.36f;
  Sound(Audio_Match_hammer_hit);
  Show(Part("Light"), At());
  Map().PlayShake(true);
  // The result is not needed: if the board refuses the hit, nothing is spent and the hammer still
  // flies back.
  Apply(Crush::enHammerMallet);
  m_timer.Start(kRest, [this] { Leave(); });
}

// The way back starts 0.36 s after the blow and takes 0.3 s, so the whole use lasts 0.63 + 0.36 +
// 0.3 = 1.29 s.
void BoostHammerMalletAnimation::Leave() {
  constexpr float kReturn = 0.3f;
  if (Node* hammer = Part("Hammer")) {
    engine::TweenMove(hammer, From(), kReturn).SetEase(Ease::InCubic);
    engine::TweenScale(hammer, 0.5f, kReturn).SetEase(Ease::InQuad);
  }
  m_timer.Start(kReturn, [this] { Finish(); });
}

// ---------------------------------------------------------------- row and column

void BoostHammerAnimation::PlayAni() {
  constexpr float kBeforeHit = 0.016f, kAim = 1.3f;  // seconds
  Vibrate(kVibrateCross);
  Sound(Audio_Boosters_CrossFirecracker);
  if (Node* aim = Part("Aim")) {
    Show(aim, At());
    aim->SetLocalScale(2.4f);
    aim->SetLocalAngle(-90);
    engine::TweenScale(aim, 1, 0.35f).SetEase(Ease::OutBack);
    engine::TweenTurn(aim, 0, 0.35f).SetEase(Ease::OutCubic);
    // Four loops of 0.18 s fill the time from 0.35 to 1.07 s. The count is even, so the yoyo ends
    // at the scale it began with, just before the closing tween starts at 1.3 - 0.2 = 1.1 s.
    engine::TweenScale(aim, 1.16f, 0.18f).SetDelay(0.35f).SetLoops(4, engine::LoopType::Yoyo);
    engine::TweenScale(aim, 0, 0.2f).SetDelay(kAim - 0.2f).SetEase(Ease::InBack);
  }
  // The hit comes almost at once and the mark plays on over it; Finish waits kAim longer, so the
  // mark has shrunk away by then.
  m_timer.Start(kBeforeHit, [this] {
    Apply(Crush::enCrossLine);
    m_timer.Start(kAim, [this] { Finish(); });
  });
}

// ---------------------------------------------------------------- dynamite

void BoostTNTAnimation::PlayAni() {
  constexpr auto kThrow = board::CollectCurveType::enBoostTNTThrow;
  constexpr float FLY_ORGIN_SCALE = 0.4895952f, FLY_MAX_SCALE = 1.3268257f, FLY_FINAL_SCALE = 0.8314976f;
  Sound(Audio_Boosters_TNTBooster_B_Fly);
  // The flight runs in world space, unlike the parts. Adding the map's position undoes the
  // subtraction in From, and the target gives Position, not LocalPosition.
  const Vec3 start = From() + Map().Position(), end = m_targetTiled->Position();
  const float seconds = board::FlightCurve::CalculateFlyTime(kThrow, start, end);
  if (board::TiledMapMono* view = Map().Mono()) {
    view->Fly(assets::AssetManager::LoadSprite("boost_dynamite", true), {.StartPos = start,
                                                                         .EndPos = end,
                                                                         .CBTime = seconds,
                                                                         .OrginScaleX = FLY_ORGIN_SCALE,
                                                                         .OrginScaleY = FLY_ORGIN_SCALE,
                                                                         .MaxScale = FLY_MAX_SCALE,
                                                                         .FinalScale = FLY_FINAL_SCALE,
                                                                         .CurveType = kThrow});
  }
  // Uses the same seconds as the flight, so the explosion meets the landing; without a view there
  // is no flight, but the explosion comes after the same time.
  m_timer.Start(seconds, [this] { Explode(); });
}

// Light, sound and shake come first and the pieces break 0.1 s later; the booster ends 0.9 s after
// that, 1 s after landing.
void BoostTNTAnimation::Explode() {
  constexpr float FLY_CRUSH_DELAY = 0.1f, FLY_FINISH_DELAY = 0.9f;
  Show(Part("Light"), At());
  Vibrate(kVibrateThrow);
  Sound(Audio_Boosters_TNTBooster_B_Bomb);
  Map().PlayShake(true);
  m_timer.Start(FLY_CRUSH_DELAY, [this] {
    Apply(Crush::enTNT);
    m_timer.Start(FLY_FINISH_DELAY, [this] { Finish(); });
  });
}

// ---------------------------------------------------------------- shuffle

void BoostWinnowerAnimation::PlayAni() {
  constexpr float kRise = 1;  // seconds until the pieces are taken along
  Vibrate(kVibrateShuffle);
  Sound(Audio_Boosters_Winnower);
  const TiledMap& map = Map();
  // The cast to float before halving keeps the half cell: columns 0 to 7 give 3.5 widths, where
  // whole numbers would give 3. Rows count downwards while y grows upwards, hence the minus.
  const Vec3 middle{float(map.BoardLeftCol() + map.BoardRightCol()) / 2 * board::Tiled::WIDTH,
                    -float(map.BoardTopRow() + map.BoardBottomRow()) / 2 * board::Tiled::HEIGHT};
  if (Node* wind = Part("Wind")) {
    Show(wind, middle);
    wind->SetLocalScale(0);
    engine::TweenScale(wind, 1, kRise).SetEase(Ease::OutBack);
    // 1080 degrees are three full turns; the mode has to allow more than 360, as the end angle
    // equals the start angle.
    engine::TweenTurn(wind, 1080, 2.4f, engine::TurnMode::Beyond360).SetEase(Ease::InOutQuad);
    engine::TweenScale(wind, 0, 0.35f).SetDelay(1.8f).SetEase(Ease::InBack);
  }
  m_timer.Start(kRise, [this] { Shuffle(); });
}

// It costs one when the pieces lie anew: where no order allows a move, the level is lost without it.
void BoostWinnowerAnimation::Shuffle() {
  // Listening starts before the shuffle does, so an end or a break that is raised during Start is
  // heard as well.
  EventDispatcher::AddListener(board::event::OnShuffleEnd, On<&BoostWinnowerAnimation::OnShuffleEnd>(this));
  EventDispatcher::AddListener(board::event::OnUseBoostBreak,
                               On<&BoostWinnowerAnimation::OnUseBoostBreak>(this));
  // Start instead of Apply, because Apply would spend at once; Spend waits for OnShuffleEnd. A
  // refusal or a break ends it without spending.
  if (!Start(Crush::enWinnower)) Finish();
}

void BoostWinnowerAnimation::OnShuffleEnd(bool /*isByBooster*/) {
  constexpr float kWindFalls = 0.3f;
  Spend();
  m_timer.Start(kWindFalls, [this] { Finish(); });
}

// Both listeners hold this, so they are removed before the base takes the object back; otherwise a
// later shuffle would spend another booster through it.
void BoostWinnowerAnimation::Recycle(float delay) {
  EventDispatcher::RemoveListener(board::event::OnShuffleEnd,
                                  On<&BoostWinnowerAnimation::OnShuffleEnd>(this));
  EventDispatcher::RemoveListener(board::event::OnUseBoostBreak,
                                  On<&BoostWinnowerAnimation::OnUseBoostBreak>(this));
  BoostAnimationBase::Recycle(delay);
}

}  // namespace boosters

#include "events/knockball/ui/KnockBallWindows.h"

#include "app/device/AudiosManager.h"
#include "config/GameTable.h"
#include "config/tables/IconTable.h"
#include "engine/loop/Time.h"

namespace events {

using engine::Vec3;

namespace {

constexpr const char *VictoryOpenAnim = "ui_anim_UICtrlKnockBallLevelResult_Victory_open",
                     *VictoryCloseAnim = "ui_anim_UICtrlKnockBallLevelResult_Victory_close",
                     *DefeatOpenAnim = "ui_anim_UICtrlKnockBallLevelResult_Defeate_open",
                     *DefeatCloseAnim = "ui_anim_UICtrlKnockBallLevelResult_Defeate_close";
constexpr float DwellSeconds = 1;
constexpr int kVictoryAudio = 921, kDefeatAudio = 922;

}  // namespace

// ---------------------------------------------------------------- how it ended

void UICtrlKnockBallLevelResult::OnShow() {
  const bool isWin = m_data.isWin;
  uiview->WinResultRootObj.SetActive(isWin);
  uiview->FailedResultRootObj.SetActive(!isWin);
  app::AudiosManager::Instance().PlayOneShot(isWin ? kVictoryAudio : kDefeatAudio);
  const float seconds = Play(isWin ? VictoryOpenAnim : DefeatOpenAnim) + DwellSeconds;
  RegisterTimer(seconds, [this, isWin] {
    RegisterTimer(Play(isWin ? VictoryCloseAnim : DefeatCloseAnim), [this] { Destroy(); });
  });
}

float UICtrlKnockBallLevelResult::Play(const char* clip) {
  if (!uiview->ResultAnim) return 0;
  const float seconds = uiview->ResultAnim->Play(clip);
  uiview->ResultAnim->Sample();
  return seconds;
}

// ---------------------------------------------------------------- balls for trying again

void UICtrlKnockBallStreakBonus::OnShow() {
  uiview->BonusCountTxt->SetString("+" + std::to_string(m_data.balls));
  Fly(Alive()).Start();
}

// It is read, and then flies in an arc.
engine::Task<> UICtrlKnockBallStreakBonus::Fly(engine::CancelToken token) {
  constexpr float kRead = 1, kFlight = 0.55f;  // seconds
  co_await engine::Seconds(kRead, token);
  const Vec3 from = uiview->Ball->Position(), to = m_data.flyTarget.value_or(from);
  const Vec3 top = engine::Lerp(from, to, 0.3f) + Vec3(0, 1.2f * std::abs(from.y - to.y) * 0.3f, 0);
  for (float age = 0; age < kFlight; age += engine::Time::Delta()) {
    const float way = age / kFlight, eased = way * way * (3 - 2 * way);
    uiview->Ball->SetPosition(Lerp(Lerp(from, top, eased), Lerp(top, to, eased), eased));
    uiview->Ball->SetLocalScale(1 - 0.45f * eased);
    co_await engine::NextFrame(token);
  }
  Destroy();
}

// ---------------------------------------------------------------- what is new

void UICtrlKnockBallItemInstruction::RegisterEvent() {
  AddUIClickEvent(uiview->ContinueBtn, [this] { OnContinue(); });
}

void UICtrlKnockBallItemInstruction::OnShow() {
  m_index = 0;
  ShowEntry();
}

void UICtrlKnockBallItemInstruction::ShowEntry() {
  if (m_index >= m_data.entries.size()) return;
  const KnockBallInstructionEntry& entry = m_data.entries[m_index];
  uiview->ItemInstructionImg->sprite = config::GameTable::IconTableAsset.GetIcon(entry.IconId);
  uiview->ItemNameText->SetString(config::GameTable::GetStr(entry.NicknameId));
  uiview->ItemDescriptionText->SetString(config::GameTable::GetStr(entry.DescId));
}

void UICtrlKnockBallItemInstruction::OnContinue() {
  if (m_index < m_data.entries.size()) KnockBall().MarkIconIntroduced(m_data.entries[m_index++].IconId);
  if (m_index >= m_data.entries.size()) return Destroy();
  ShowEntry();
}

// ---------------------------------------------------------------- its icon

void UICtrlIconKnockBallActivity::OnInit() {
  AddEvent(event::OnKnockBallBallCountChanged,
           ui::On<&UICtrlIconKnockBallActivity::OnBallCountChanged>(this));
}

void UICtrlIconKnockBallActivity::Refresh() { ShowBalls(KnockBall().ShowBallCount()); }

void UICtrlIconKnockBallActivity::ShowBalls(int count) {
  uiview->GreenPoint_animation.SetActive(KnockBall().RedPointCount() == 0 && count > 0);
  if (uiview->RemainRewardCount_txt) uiview->RemainRewardCount_txt->SetString(std::to_string(count));
}

void UICtrlIconKnockBallActivity::OnCollected() {
  SpanTick();
  ShowBalls(KnockBall().BallCount());
  if (uiview->GreenPoint_animation) uiview->GreenPoint_animation->Play("ui_anim_GreenCount");
}

void UICtrlIconKnockBallActivity::OnClickBtn() {
  KnockBall().MarkIconClicked();
  SpanTick();
  KnockBall().OpenPageOnTap();
}

}  // namespace events

/*
 * Plays conversations one after another in a single window. Say opens it or queues behind the one
 * that is shown; Speak then goes through the lines, with Type writing out each text and m_isTapped
 * carrying the taps to both. EndConversation does what is left of a conversation, whether Speak
 * moves on to the next or OnEnd closes the window.
 */
#include "ui/popups/UICtrlCommonDialog.h"

#include "app/device/AudiosManager.h"
#include "engine/motion/Tween.h"

namespace ui {
namespace {

constexpr float kLettersEachSecond = 40;
constexpr int kLettersOfTick = 3;
// On the right; mirrored on the left.
constexpr float kSpeakerX = 265, kSpeakerY = 60, kNameX = 270, kNameY = 151;
// On the right the speaker slides from 265 + 170 = 435 to 265, on the left from -435 to -265.
constexpr float kComesFrom = 170, kComesIn = 0.28f;  // units, seconds

}  // namespace

void UICtrlCommonDialog::Say(UICtrlCommonDialogData data) {
  if (data.Lines.empty()) return data.EndAction ? data.EndAction() : void();
  UICtrlCommonDialog* open = UICtrl();
  if (open && !open->IsClosing) return void(open->m_next.push_back(std::move(data)));
  // Copied before data is moved away, so that the end is still called if the window can't open.
  const std::function<void()> end = data.EndAction;
  if (!OpenUI(std::move(data)) && end) end();
}

void UICtrlCommonDialog::Skip() {
  if (UICtrlCommonDialog* open = UICtrl()) open->DestroyImmediately();
}

void UICtrlCommonDialog::RegisterEvent() {
  AddUIClickEvent(uiview->Next_Button, [this] { m_isTapped = true; });
  AddUIClickEvent(uiview->Skip_Button, [this] { AndroidBackPressed(); });
}

bool UICtrlCommonDialog::AndroidBackPressed() {
  // A copy, so the function outlives any change that it makes to m_data.
  if (const std::function<void()> skip = m_data.SkipAction) {
    skip();
  } else {
    OnClickClose();
  }
  return true;
}

void UICtrlCommonDialog::OnShow() { Speak(Alive()).Start(); }

void UICtrlCommonDialog::OnEnd() {
  EndConversation();
  // Conversations still waiting are never shown, but their Perform and EndAction run all the same,
  // in the order in which they came.
  for (; !m_next.empty(); m_next.pop_front()) {
    m_data = std::move(m_next.front());
    EndConversation();
  }
}

void UICtrlCommonDialog::EndConversation() {
  // Starts at the next line, as the current one has already performed. With three lines, ended
  // during the second, m_line is 2 and only the third performs here.
  for (; m_line < m_data.Lines.size(); ++m_line) {
    if (m_data.Lines[m_line].Perform) m_data.Lines[m_line].Perform();
  }
  m_line = 0;
  m_data.Lines.clear();
  // Taken out before it is called, so a second call finds nothing and the end comes once.
  if (const auto end = std::exchange(m_data.EndAction, nullptr)) engine::Guarded("a conversation's end", end);
}

// Comes in from the side on which somebody else, or nobody, was.
void UICtrlCommonDialog::ShowSpeaker(const DialogLine& line) {
  const float side = line.IsRight ? 1 : -1;
  // Compares with the line before, so it must run while m_line is still the index of this line;
  // Speak counts up only afterwards.
  const bool isNew = m_line == 0 || m_data.Lines[m_line - 1].IsRight != line.IsRight;
  uiview->MainRole->SetAnchoredPosition({side * kSpeakerX, kSpeakerY});
  uiview->MainRole->GetNode().SetLocalScale({-side, 1, 1});  // looks at the other one
  uiview->NameRoot_rect->SetAnchoredPosition({side * kNameX, kNameY});
  uiview->DialogCorner_rect->GetNode().SetLocalScale({side, 1, 1});
  uiview->RoleName_Text_simple->SetString(line.Name);
  uiview->MainRole_Img->sprite = assets::AssetManager::LoadSprite(line.Portrait);
  if (!isNew) return;
  engine::Node* speaker = &uiview->MainRole->GetNode();
  engine::KillTweens(speaker);
  // From() makes the given place the start and the present one the goal, which is why the position
  // is set above.
  engine::TweenAnchored(speaker, {side * (kSpeakerX + kComesFrom), kSpeakerY}, kComesIn)
      .From()
      .SetEase(engine::Ease::OutBack);
}

engine::Task<> UICtrlCommonDialog::Speak(engine::CancelToken) {
  auto isTapped = [this] { return m_isTapped; };
  while (true) {
    while (m_line < m_data.Lines.size()) {
      const DialogLine line = m_data.Lines[m_line];
      ShowSpeaker(line);
      ++m_line;
      if (line.Perform) line.Perform();
      co_await Type(line.Text, Alive());
      // Forgets the tap that completed the text; otherwise it would also turn to the next line.
      m_isTapped = false;
      co_await engine::Until(isTapped);
    }
    // Leaves a frame in which another conversation can still join the queue before the window
    // closes.
    co_await engine::NextFrame();
    if (m_next.empty()) break;
    // All lines are done by now, so this only runs the EndAction. That of the last conversation is
    // left to OnEnd.
    EndConversation();
    m_data = std::move(m_next.front());
    m_next.pop_front();
  }
  OnClickClose();
}

engine::Task<> UICtrlCommonDialog::Type(std::string text, engine::CancelToken) {
  uiview->DialogContent_Text->SetString(text);
  uiview->OKButton_Obj.SetActive(false);
  m_isTapped = false;
  // Counts characters of the text block, since the size of the string is in bytes.
  const int count = int(uiview->DialogContent_Text->Block().Characters().size());
  // 41 characters take 40 waits of 1/40 second, about one second, with a sound at letters 1, 4, 7
  // and so on. Texts of one letter or none skip the loop.
  for (int letters = 1; letters < count && !m_isTapped; ++letters) {
    uiview->DialogContent_Text->visibleCharacters = letters;
    if (letters % kLettersOfTick == 1) {
      app::AudiosManager::Instance().PlayAudioByName("Audio_UI_Dialog_Type", 1);
    }
    co_await engine::Seconds(1 / kLettersEachSecond);
  }
  uiview->DialogContent_Text->visibleCharacters = count;
  uiview->OKButton_Obj.SetActive(true);
}

}  // namespace ui

/*
 * Fills the cells of the help window's list, each from the HelpEntry at its index. A cell may have
 * shown another entry before, so OnEntry sets or hides what that one could have left behind. Rows,
 * texts and messages also set their own height there, while a picture keeps that of its template.
 */
#include "home/help/HelpCells.h"

#include <cmath>

#include "app/device/Phone.h"
#include "assets/AssetManager.h"
#include "core/http/RemoteDownloadModule.h"

namespace home {

void UICtrlHelpRow::RegisterEvent() {
  AddUIClickEvent(uiview->GoTo_btn, [this] {
    // onTap gets a copy: if it changes the window's list, the pointer from Entry() may no longer
    // be valid.
    if (const HelpEntry* entry = Entry()) m_data.onTap(HelpEntry(*entry));
  });
}

void UICtrlHelpRow::OnEntry(const HelpEntry& entry) {
  constexpr float kLow = 118, kHigh = 164, kTopic = 172, kUp = 26;
  constexpr int kPictures = 4;  // the help desk may have more topics
  uiview->Topic.SetActive(entry.isTopic);
  uiview->Topic_txt->SetString(entry.text);
  if (entry.isTopic) {
    const std::string picture = entry.id > kPictures ? "other" : std::to_string(entry.id);
    uiview->Topic_img->sprite = assets::AssetManager::LoadSprite("ui_help_topic_" + picture);
  }
  uiview->Title_txt.SetActive(!entry.isTopic);
  uiview->Title_txt->SetString(entry.text);
  uiview->Says_txt->SetString(entry.says);
  uiview->UnReadIcon.SetActive(entry.isNew);
  engine::RectTransform& title = uiview->Title_txt->Rectangle();
  title.SetAnchoredPosition({title.GetAnchoredPosition().x, entry.says.empty() ? 0 : kUp});
  Rect()->SetHeight(entry.isTopic ? kTopic : entry.says.empty() ? kLow : kHigh);
}

void UICtrlHelpText::RegisterEvent() {
  uiview->TextPic->OnClickAreaAction = [](const std::string& address, int) {
    app::Phone::Current().OpenPage(address);
  };
}

void UICtrlHelpText::OnEntry(const HelpEntry& entry) {
  constexpr float kHeading = 56, kUsual = 44, kAround = 16, kNothing = 620;
  uiview->Nothing.SetActive(entry.isNothing);
  uiview->TextPic.SetActive(!entry.isNothing);
  uiview->Nothing_txt->SetString(entry.text);
  if (entry.isNothing) return Rect()->SetHeight(kNothing);
  const bool isHeading = entry.look == ArticlePiece::Kind::Heading;
  uiview->TextPic->fontSize = isHeading ? kHeading : kUsual;
  uiview->TextPic->SetString(isHeading ? "<b>" + entry.text + "</b>" : entry.text);
  // Comes last, as the height is measured with the font size and the text set above.
  FitTo(*uiview->TextPic, kAround, 0);
}

void UICtrlHelpPicture::OnEntry(const HelpEntry& entry) {
  // A download for the former entry must not put its picture here later.
  m_wanted.Cancel();
  uiview->Image.SetActive(false);
  Load(entry.text, m_wanted.Token()).Start();
}

// The address is taken by value, because the entry may be gone before the download ends. When it
// fails the image stays hidden.
engine::Task<> UICtrlHelpPicture::Load(std::string address, engine::CancelToken wanted) {
  core::DownloadOptions options;
  options.SubDirectory = "help";
  const auto picture = co_await core::RemoteDownloadModule::DownloadSpriteAsync(address, options, wanted);
  if (!picture.Success || !uiview) co_return;
  uiview->Image->sprite = picture.Sprite;
  uiview->Image.SetActive(true);
}

void UICtrlHelpMessage::OnEntry(const HelpEntry& entry) {
  constexpr float kAround = 56, kDay = 70, kLeast = 110;
  const bool isFirstOfDay = !entry.says.empty();
  uiview->UpdateTimeTxt.SetActive(isFirstOfDay);
  uiview->UpdateTimeTxt->SetString(entry.says);
  uiview->Self_obj.SetActive(entry.isOwn);
  uiview->Agent_obj.SetActive(!entry.isOwn);
  // The cell may still be on the side of its last message; abs gives the distance from the middle
  // whichever side that was.
  const float side = std::abs(uiview->Bubble->GetAnchoredPosition().x);
  uiview->Bubble->SetAnchoredPosition({entry.isOwn ? side : -side, uiview->Bubble->GetAnchoredPosition().y});
  uiview->CommentTxt->SetString(ShownAsWritten(entry.text));
  const float day = isFirstOfDay ? kDay : 0;
  // The line with the day is part of the row but not of the bubble: a text 40 high gives a row of
  // 180 with it, of which the bubble gets 110.
  FitTo(*uiview->CommentTxt, kAround + day, kLeast + day);
  uiview->Bubble->SetHeight(Rect()->Size().y - day);
}

}  // namespace home

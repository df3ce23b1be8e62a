#pragma once
// What stands in the list of the help window: rows that lead on, the pieces of an article, and what was written.
#include "home/help/HelpArticleReader.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/text/GUIText.h"

namespace home {

struct HelpEntry {
  enum class Kind { Row, Text, Picture, Message };
  Kind kind = Kind::Row;
  std::string text;
  std::string says;  // below it; of a message: the day, where it is the first of one
  int64_t id = 0;
  bool isTopic = false, isArticle = false;  // of a row: not a letter
  bool isNothing = false;                   // of a text: it stands in place of what isn't there
  bool isNew = false, isOwn = false;
  ArticlePiece::Kind look{};
};

struct HelpEntries {
  const std::vector<HelpEntry>* entries = nullptr;  // the window has them
  std::function<void(const HelpEntry&)> onTap;
};

template <class TCell, class TView>
class HelpCellOf
    : public ui::UICtrlBase<TCell, TView, ui::Shows<HelpEntries, ui::GUIInfiniteScrollViewItemBase<>>> {
 protected:
  virtual void OnEntry(const HelpEntry& entry) = 0;  // fills itself, and takes the height that it needs
  const HelpEntry* Entry() const {
    const auto& entries = *this->m_data.entries;
    return this->Index >= 0 && this->Index < int(entries.size()) ? &entries[size_t(this->Index)] : nullptr;
  }
  // So high that its text fits, and at least that.
  void FitTo(engine::TextGraphic& text, float around, float least) {
    const float height = text.PreferredSize(text.Rectangle().Size().x).y + around;
    this->Rect()->SetHeight(std::max(least, height));
  }

 private:
  void OnRefresh() override {
    if (const HelpEntry* entry = Entry()) OnEntry(*entry);
  }
  void RefreshSize(int index) override { this->Refresh(index); }
  bool TakesTaps() const override { return true; }
};

struct UIViewHelpRow : ui::UIViewBase {
  BUTTONS(GoTo_btn);
  TEXTS(Title_txt, Says_txt);
  NODES(Topic, UnReadIcon);
  TEXTS(Topic_txt);
  IMAGES(Topic_img);  // by its number
};
class UICtrlHelpRow : public HelpCellOf<UICtrlHelpRow, UIViewHelpRow> {
  void RegisterEvent() override;
  void OnEntry(const HelpEntry& entry) override;
};

struct UIViewHelpText : ui::UIViewBase {
  PARTS(ui::GUIText, TextPic);
  NODES(Nothing);
  TEXTS(Nothing_txt);
};
class UICtrlHelpText : public HelpCellOf<UICtrlHelpText, UIViewHelpText> {
  void RegisterEvent() override;
  void OnEntry(const HelpEntry& entry) override;
};

struct UIViewHelpPicture : ui::UIViewBase {
  IMAGES(Image);
};
class UICtrlHelpPicture : public HelpCellOf<UICtrlHelpPicture, UIViewHelpPicture> {
  void OnEntry(const HelpEntry& entry) override;
  void RefreshSize(int) override {}  // whatever it shows, it is as high as its template
  engine::Task<> Load(std::string address, engine::CancelToken wanted);
  engine::CancelSource m_wanted;
};

// The player's own to the right, and green.
struct UIViewHelpMessage : ui::UIViewBase {
  TEXTS(UpdateTimeTxt, CommentTxt);
  PARTS(engine::RectTransform, Bubble);
  NODES(Agent_obj, Self_obj);
};
class UICtrlHelpMessage : public HelpCellOf<UICtrlHelpMessage, UIViewHelpMessage> {
  void OnEntry(const HelpEntry& entry) override;
};

}  // namespace home

#pragma once
// Teams to join: those that are recommended, or, with a name to write, those that have it in theirs.
#include "engine/ui/InputField.h"
#include "social/teams/TeamRecords.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/lists/GUIInfiniteScrollView.h"

namespace social {

// What a list's cells show; the list has it.
struct TeamListData {
  const std::vector<M3UnionItem>* teams = nullptr;
  std::string from;  // for analytics
};

struct UIViewTeamListCell : ui::UIViewBase {
  BUTTONS(SelfBtn_btn, JoinBtn);
  IMAGES(Team_img);
  TEXTS(Name_txt, Intro_txt, PlayerCount_txt, Level_txt);
};

class UICtrlTeamListCell
    : public ui::UICtrlBase<UICtrlTeamListCell, UIViewTeamListCell,
                            ui::Shows<TeamListData, ui::GUIInfiniteScrollViewItemBase<>>> {
 private:
  void RegisterEvent() override;
  void OnRefresh() override;
  bool TakesTaps() const override { return true; }
  const M3UnionItem* Team() const;
};

struct TeamSearchData {
  bool isSearch = false;
};

struct UIViewTeamSearchTeamTabMenu : ui::UIViewBase {
  NODES(SearchBar);
  PARTS(engine::InputField, Search_input);
  BUTTONS(SearchBtn);
  PARTS(ui::GUIInfiniteScrollView, Scroll_slider);
  NODES(Buffering_obj);
  TEXTS(Nothing_txt);
};

class UICtrlTeamSearchTeamTabMenu
    : public ui::UICtrlBase<UICtrlTeamSearchTeamTabMenu, UIViewTeamSearchTeamTabMenu,
                            ui::Shows<TeamSearchData>> {
 public:
  void LookAgain();  // while there are none, and when what is recommended is some minutes old

 private:
  void RegisterEvent() override;
  void InitCtrl() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  void OnSubmitted(std::string) { Search(); }
  void Search();
  void OnTeamJoinRefused();
  // Empty: what is recommended. Again: he stays where he has scrolled to.
  void Ask(std::string name, bool isAgain = false);
  engine::Task<> Load(std::string name, bool isAgain, engine::CancelToken wanted);

  std::vector<M3UnionItem> m_teams;
  std::string m_name;  // that the player has looked for
  double m_askedAt = 0;
  engine::CancelSource m_load;
};

}  // namespace social

#pragma once
// What those who lead a team say of it: a line about it, whether anybody may join, and from which level on. The
// template "TeamForm".
#include "engine/ui/InputField.h"
#include "ui/core/UIViewBase.h"

namespace social {

struct TeamForm : ui::PartGroup {
  PARTS(engine::InputField, Description_input);
  BUTTONS(TeamLeft_btn, TeamRight_btn, LevelMinus_btn, LevelAdd_btn);
  TEXTS(TeamType_txt, LevelRequire_txt);

  void Start(const std::string& intro, int level, int open);
  bool IsFine() const;  // else says why
  std::string Intro() const { return Description_input->text; }
  int Level() const { return m_level; }
  int Open() const { return m_open; }

 private:
  void Toggle();
  void ChangeLevel(int by);  // to the next step of 50
  void Render();
  int m_level = 0, m_open = 1;
};

}  // namespace social

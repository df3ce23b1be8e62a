#pragma once
// A line, or several, for the player to write in. A click shows the phone's keyboard and a cursor.
#include "engine/ui/Selectable.h"

namespace engine {

struct WindowEvent;
class TextGraphic;

class InputField : public Selectable, public PointerClickHandler {
 public:
  Property<std::string, Effect::Value> text{this};
  Ref<TextGraphic> label;  // shows the text
  Ref<Node> placeholder;   // shown while there is none
  int characterLimit = 0;  // 0: no limit
  bool multiLine = false;  // Enter begins a new line; else it submits
  bool numbersOnly = false;
  FIELDS_AND(Selectable, text, label, placeholder, characterLimit, multiLine, numbersOnly)

  HandlerList<std::string> Changed;    // with every letter, and by code
  HandlerList<std::string> Submitted;  // Enter, or the keyboard's button for it
  bool IsFocused() const { return m_isFocused; }
  void Focus();  // as a click does; the keyboard comes again if the player has put it away
  void Blur();

  // A phone's keyboard corrects and erases by what it has written itself. Where the field has something else, or the cursor
  // has moved, it has to forget that. By the phone's own layer.
  static inline void (*ForgetTyped)() = [] {};

  void OnPointerClick(PointerEvent& event) override;
  void OnPropertyChanged(Effect effect) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;

 private:
  void Take(const WindowEvent& event);
  void Insert(std::string_view typed);
  void Erase(int from, int to);  // bytes
  void Write(std::string changed, int cursor);
  void MoveCursor(int to);
  void MoveCursorInto(const std::string& changed);
  int Next(int byte) const;  // the start of the following letter
  int Previous(int byte) const;
  void Show();
  void ShowCursor();
  void MoveText();  // when there is more than there is room for

  bool m_isFocused = false;
  std::string m_written;
  int m_cursor = 0;           // in front of this byte of it
  std::string m_composition;  // letters that the keyboard has not settled yet
  Ref<Node> m_cursorNode;
  float m_blink = 0;
  Vec2 m_moved;  // the text, from its place
};

}  // namespace engine

#include "engine/ui/InputField.h"

#include <algorithm>
#include <utility>

#include "engine/base/Letters.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/text/Font.h"
#include "engine/text/TextTags.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextGraphic.h"

namespace engine {
namespace {

constexpr float kBlinkTime = 0.5f;  // seconds

bool IsInside(char byte) { return (uint8_t(byte) & 0xC0) == 0x80; }  // of a letter of several bytes

// No pictures that neither the game nor a font has: nobody would see them. Letters are taken even if their font is still to
// come.
bool IsAllowed(const InputField& field, char32_t letter) {
  if (field.numbersOnly) return letter >= '0' && letter <= '9';
  if (letter < ' ') return field.multiLine && letter == '\n';
  Asset<Font> font = Font::Default();
  if (field.label && *field.label->font) font = field.label->font;
  return !IsPicture(letter) || PictureOf(letter) || !font || font->Has(letter) ||
         font->Fallback({&letter, 1});
}

// Phones write a face as several letters, joined: who shrugs, in which colour. The game has each face once, and nobody wants
// to erase what he doesn't see.
bool IsPartOfFace(char32_t letter, char32_t before) {
  constexpr char32_t kInColour = 0xFE0F, kJoiner = 0x200D;
  if (letter == kInColour) return true;
  if (letter == kJoiner) return before == kInColour || IsPicture(before);
  return before == kJoiner && IsPicture(letter) && !PictureOf(letter);
}

struct Span {
  float low, high;
};

// How far a text goes from its place, so that the cursor lies in the room that there is. It goes no further than it has to
// from where it was, and leaves no room empty that it could fill.
float MoveInto(Span room, Span cursor, Span written, float moved) {
  moved = std::min(std::max(moved, room.low - cursor.low), room.high - cursor.high);
  return std::clamp(moved, std::min(room.high - written.high, 0.0f), std::max(room.low - written.low, 0.0f));
}

}  // namespace

void InputField::OnEnabled() {
  Selectable::OnEnabled();
  Show();
}

void InputField::OnDisabled() {
  Blur();
  Selectable::OnDisabled();
}

void InputField::OnPropertyChanged(Effect effect) {
  if (effect != Effect::Value) return Selectable::OnPropertyChanged(effect);
  if (*text != m_written) MoveCursorInto(text);
  Show();
  Changed.Notify("Changed", text);
}

void InputField::Show() {
  std::string shown = text;
  shown.insert(size_t(m_cursor), m_composition);
  if (placeholder) placeholder->SetActive(shown.empty());
  if (!label) return;
  label->richText = false;
  label->text = std::move(shown);
}

// ---------------------------------------------------------------- focus

void InputField::OnPointerClick(PointerEvent& event) {
  if (!IsInteractable()) return;
  Focus();
  const Canvas* canvas = GetNode().GetInParent<Canvas>();
  if (!label || !canvas) return;
  if (auto point = label->Rectangle().ToLocal(canvas->ScreenToWorld(event.position))) {
    MoveCursor(std::clamp(label->Block().ByteAt(*point), 0, int(text->size())));
  }
}

void InputField::Focus() {
  EventSystem::Select(&GetNode());
  const bool isNew = !std::exchange(m_isFocused, true);
  if (isNew) {
    m_written = text;
    m_cursor = int(text->size());
  }
  const auto corners = RectTransform::Of(GetNode())->WorldCorners();
  const Canvas* canvas = GetNode().GetInParent<Canvas>();
  const Vec2 low = canvas ? canvas->WorldToScreen(corners[0]) : corners[0].XY();
  const Vec2 high = canvas ? canvas->WorldToScreen(corners[2]) : corners[2].XY();
  Window::StartTextInput({low.x, low.y, high.x - low.x, high.y - low.y});
  if (isNew) ForgetTyped();  // it may have been another field's
}

void InputField::Blur() {
  if (!m_isFocused) return;
  m_isFocused = false;
  m_composition.clear();
  if (EventSystem::Selected() == &GetNode()) EventSystem::Select(nullptr);
  const Node* next = EventSystem::Selected();
  if (!next || !next->Get<InputField>()) Window::StopTextInput();  // else the keyboard is that one's already
  if (m_cursorNode) m_cursorNode->SetActive(false);
  Show();
  MoveText();
}

// ---------------------------------------------------------------- typing

void InputField::OnLate() {
  Selectable::OnLate();
  const bool isSelected = EventSystem::Selected() == &GetNode();
  const std::vector<Touch>& touches = Input::Touches();
  const bool isTapped =
      Input::IsMouseDown(0) || (!touches.empty() && touches.front().phase == TouchPhase::Began);
  if (isSelected || isTapped) {  // a tap may come in one frame with the last letters
    const std::vector<WindowEvent> typed = Input::Typed();
    for (const WindowEvent& event : typed) {
      if (m_isFocused) Take(event);
    }
  }
  if (!m_isFocused) return;
  if (isSelected) return ShowCursor();
  // Whoever is tapped gets all that was typed, and the keyboard goes once he has heard of it: the picture moves with it.
  if (!m_composition.empty()) Insert(std::exchange(m_composition, {}));
  if (!Input::IsMouseHeld(0) && touches.empty()) Blur();
}

void InputField::Take(const WindowEvent& event) {
  m_blink = 0;
  const int end = int(text->size());
  if (event.kind == WindowEvent::Kind::Text) {
    m_composition.clear();
    return Insert(event.text);
  }
  if (event.kind == WindowEvent::Kind::Composition) {
    m_composition = event.text;
    return Show();
  }
  if (!m_composition.empty()) return;  // the keyboard sees to these keys itself
  switch (event.key) {
    case Key::Backspace:
      return Erase(Previous(m_cursor), m_cursor);
    case Key::Delete:
      return Erase(m_cursor, Next(m_cursor));
    case Key::Left:
      MoveCursor(Previous(m_cursor));
      break;
    case Key::Right:
      MoveCursor(Next(m_cursor));
      break;
    case Key::Home:
      MoveCursor(0);
      break;
    case Key::End:
      MoveCursor(end);
      break;
    case Key::V:
      if (event.control) Insert(Window::Clipboard());
      break;
    case Key::C:
      if (event.control) Window::SetClipboard(text);
      break;
    case Key::Enter:
      if (multiLine) return Insert("\n");
      Blur();
      Submitted.Notify("Submitted", text);
      break;
    default:
      break;
  }
}

void InputField::Insert(std::string_view typed) {
  std::string kept;
  int room = characterLimit > 0 ? characterLimit - CountLetters(*text) : 1 << 30;
  char32_t letter = 0;
  for (size_t at = 0; at < typed.size() && room > 0;) {
    const size_t start = at;
    const char32_t before = std::exchange(letter, NextLetter(typed, at));
    const bool isBreak = letter == '\n' && !multiLine;  // its words stay apart
    if (!IsAllowed(*this, isBreak ? ' ' : letter) || IsPartOfFace(letter, before)) continue;
    kept.append(isBreak ? " " : typed.substr(start, at - start));
    --room;
  }
  if (kept != typed) ForgetTyped();
  std::string changed = text;
  changed.insert(size_t(m_cursor), kept);
  Write(std::move(changed), m_cursor + int(kept.size()));
  Show();  // a composition may have ended without a letter
}

void InputField::Erase(int from, int to) {
  std::string changed = text;
  changed.erase(size_t(from), size_t(to - from));
  Write(std::move(changed), from);
}

void InputField::MoveCursor(int to) {
  if (std::exchange(m_cursor, to) != to) ForgetTyped();
}

void InputField::Write(std::string changed, int cursor) {
  m_cursor = cursor;
  m_written = changed;
  text = std::move(changed);
}

// Somebody has written something else, or taken out what he doesn't allow: the cursor stays behind the letters that are
// left before it.
void InputField::MoveCursorInto(const std::string& changed) {
  const bool isEachThere = CountLetters(changed) == CountLetters(m_written);
  size_t there = 0;
  for (size_t at = 0, next = 0; at < size_t(m_cursor) && there < changed.size(); next = there) {
    const char32_t letter = NextLetter(m_written, at);
    if (NextLetter(changed, next) == letter || isEachThere) there = next;
  }
  m_cursor = int(there);
  m_written = changed;
  if (m_isFocused) ForgetTyped();
}

int InputField::Next(int byte) const {
  const int end = int(text->size());
  if (byte < end) ++byte;
  while (byte < end && IsInside((*text)[size_t(byte)])) ++byte;
  return byte;
}

int InputField::Previous(int byte) const {
  if (byte > 0) --byte;
  while (byte > 0 && IsInside((*text)[size_t(byte)])) --byte;
  return byte;
}

// The cursor stays in sight; left alone, the text shows its beginning.
void InputField::MoveText() {
  if (!label) return;
  RectTransform& line = label->Rectangle();
  Vec2 moved;
  if (m_isFocused) {
    const TextBlock& block = label->Block();
    const Rect room = line.LocalRect(), written = block.Bounds(),
               end = block.CursorAt(int(label->text->size()));
    const Rect cursor = block.CursorAt(m_cursor + int(m_composition.size()));
    moved.x =
        MoveInto({room.x, room.Right()}, {cursor.x, cursor.x},
                 {std::min(written.x, cursor.x), std::max({written.Right(), end.x, cursor.x})}, m_moved.x);
    if (multiLine)
      moved.y =
          MoveInto({room.y, room.Top()}, {cursor.y, cursor.Top()}, {written.y, written.Top()}, m_moved.y);
  }
  if (moved == m_moved) return;
  line.SetAnchoredPosition(line.GetAnchoredPosition() + moved - m_moved);
  line.MarkBoundsStale();  // it knows only now how far its lines reach
  m_moved = moved;
}

void InputField::ShowCursor() {
  if (!label) return;
  MoveText();
  if (!m_cursorNode) {
    Node* node = Node::Create("Cursor", &label->GetNode());
    auto* image = node->Add<Image>();
    image->raycastTarget = false;
    m_cursorNode = node;
  }
  m_blink += Time::RealDelta();
  m_cursorNode->SetActive(int(m_blink / kBlinkTime) % 2 == 0);
  const Rect place = label->Block().CursorAt(m_cursor + int(m_composition.size()));
  m_cursorNode->Get<Image>()->color = label->color;
  RectTransform& rectangle = *RectTransform::Of(*m_cursorNode);
  rectangle.SetSize({std::max(2.0f, place.height * 0.05f), place.height});
  m_cursorNode->SetLocalPosition(place.Center());
}

}  // namespace engine

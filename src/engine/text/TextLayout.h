#pragma once
// Breaks a shaped text into lines and puts every letter in its place. One is made for each settling.
#include "engine/text/TextShaper.h"

namespace engine {

class TextLayout {
 public:
  explicit TextLayout(const TextSettings& settings) : m_settings(settings), m_text(ShapeText(settings)) {}

  Vec2 SizeAt(float fontSize, float width);  // of the lines; 0: as wide as they like
  void Fill(TextBlock& block, const Rect& box);
  static float ShareOnLeft(const TextSettings& settings);  // of the room that a line leaves free

 private:
  struct Line {
    int first, end;      // letters
    float width, scale;  // as shares of the font size; scale: of its largest letter
    bool tooLong;        // holds a word that had to be broken, or can't be
  };
  void BreakLines(float width);  // as a share of the font size
  Line TakeLine(int first, float width) const;
  void KeepPhrases(float width);
  void EvenOutLines(float width);
  bool HasBrokenWord() const;
  float Height() const;  // of all lines
  float LineHeight(const Line& line) const;
  bool Fits(float fontSize, Vec2 size);
  void CutTo(Vec2 size);
  void Shorten(Line& line, float width);
  void EndWithDots(Line& line, float width);
  void AddLine(TextBlock& block, const Line& line, int number, Vec2 topLeft);
  void AddGlyphs(TextBlock& block, int letter, Vec2 pen);
  void AddLinks(TextBlock& block);

  const TextSettings& m_settings;
  ShapedText m_text;
  std::vector<Line> m_lines;
  bool m_keepsPhrases = false;
  float m_size = 1;  // the font size that was settled on
};

}  // namespace engine

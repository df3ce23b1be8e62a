#pragma once
// The game doesn't use this yet.
// Days as tables write them.

namespace core {

// A value for the days from Min up to, but not including, Max.
template <class T>
struct DayNFormatStrClass {
  int Min = 0;
  int Max = 0;
  T Value{};

  bool TryGetValue(int cursor, T& value) const {
    if (cursor < Min || cursor >= Max) return false;
    value = Value;
    return true;
  }
};

// A day of every year.
struct NoYearDataTime {
  int Month = 0;
  int Day = 0;
};

}  // namespace core

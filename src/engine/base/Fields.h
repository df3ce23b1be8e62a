#pragma once
// A record or component lists its members once; readers, writers, JSON and copies all walk that list.
//
//   struct AudiosTableData { int ID; std::string Name; FIELDS(ID, Name) };
#include <string_view>

// A struct that adds members to its base's: FIELDS_AND(Base, own, members).
#define FIELDS_AND(Base, ...)                     \
  template <class Self, class Visit>              \
  static void Fields(Self& self, Visit&& visit) { \
    Base::Fields(self, visit);                    \
    FIELDS_EACH(FIELDS_ONE, __VA_ARGS__)          \
  }
#define FIELDS(...)                               \
  template <class Self, class Visit>              \
  static void Fields(Self& self, Visit&& visit) { \
    FIELDS_EACH(FIELDS_ONE, __VA_ARGS__)          \
  }
#define FIELDS_ONE(name) visit(std::string_view(#name), self.name);

// For a class with m_ members: MEMBER_FIELDS(color) lists m_color under the name "color".
#define MEMBER_FIELDS_AND(Base, ...)              \
  template <class Self, class Visit>              \
  static void Fields(Self& self, Visit&& visit) { \
    Base::Fields(self, visit);                    \
    FIELDS_EACH(FIELDS_MEMBER, __VA_ARGS__)       \
  }
#define MEMBER_FIELDS(...)                        \
  template <class Self, class Visit>              \
  static void Fields(Self& self, Visit&& visit) { \
    FIELDS_EACH(FIELDS_MEMBER, __VA_ARGS__)       \
  }
#define FIELDS_MEMBER(name) visit(std::string_view(#name), self.m_##name);

// FIELDS_EACH(F, a, b, c) is F(a) F(b) F(c)
#define FIELDS_PARENS ()
#define FIELDS_EXPAND(...) FIELDS_EXPAND4(FIELDS_EXPAND4(FIELDS_EXPAND4(FIELDS_EXPAND4(__VA_ARGS__))))
#define FIELDS_EXPAND4(...) FIELDS_EXPAND3(FIELDS_EXPAND3(FIELDS_EXPAND3(FIELDS_EXPAND3(__VA_ARGS__))))
#define FIELDS_EXPAND3(...) FIELDS_EXPAND2(FIELDS_EXPAND2(FIELDS_EXPAND2(FIELDS_EXPAND2(__VA_ARGS__))))
#define FIELDS_EXPAND2(...) FIELDS_EXPAND1(FIELDS_EXPAND1(FIELDS_EXPAND1(FIELDS_EXPAND1(__VA_ARGS__))))
#define FIELDS_EXPAND1(...) __VA_ARGS__
#define FIELDS_EACH(F, ...) __VA_OPT__(FIELDS_EXPAND(FIELDS_STEP(F, __VA_ARGS__)))
#define FIELDS_STEP(F, a, ...) F(a) __VA_OPT__(FIELDS_NEXT FIELDS_PARENS(F, __VA_ARGS__))
#define FIELDS_NEXT() FIELDS_STEP

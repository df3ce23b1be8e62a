/*
 * Evaluates trigonometric functions in degrees and solves quadratic and cubic equations in closed
 * form. The sums are done in double and rounded to float at the end, as the discriminants subtract
 * numbers of similar size. SolveEquations hands a cubic without a constant term to
 * SolveQuadraticEquation. The leading coefficient must not be 0, since the solvers divide by it.
 */
#include "core/utils/Equations.h"

#include <cmath>
#include <numbers>

namespace core::Utils {

double Tricorn(double n, enTriCorn function) {
  constexpr double degree = std::numbers::pi / 180;
  switch (function) {
    case enTriCorn::sin:
      return std::sin(n * degree);
    case enTriCorn::cos:
      return std::cos(n * degree);
    case enTriCorn::tan:
      return std::tan(n * degree);
    case enTriCorn::cot:
      // The angle 0 gives infinity, while acot below turns 0 into 90 degrees, and -1 into -45.
      return 1 / std::tan(n * degree);
    case enTriCorn::asin:
      return std::asin(n) / degree;
    case enTriCorn::acos:
      return std::acos(n) / degree;
    case enTriCorn::atan:
      return std::atan(n) / degree;
    case enTriCorn::acot:
      return std::atan(1 / n) / degree;
  }
  return 0;
}

float GetCubeRoot(float value) { return std::cbrt(value); }

QuadraticRoots SolveQuadraticEquation(float a, float b, float c) {
  // 1, -3, 2 gives delta 1, middle 1.5 and half 0.5, so 2 and 1. For 1, 2, 5 delta is -16, which
  // gives -1 ± 2i.
  double delta = double(b) * b - 4.0 * a * c, middle = -b / (2.0 * a),
         half = std::sqrt(std::abs(delta)) / (2 * a);
  if (delta < 0) return {.real = float(middle), .imaginary = float(half)};
  return {.x1 = float(middle + half), .x2 = float(middle - half)};
}

// By Shengjin's formulas.
void SolveEquations(float a, float b, float c, float d, float& r1, float& r2, float& r3) {
  // Without d, x can be factored out: one root is 0 and the rest is quadratic.
  if (d == 0) {
    QuadraticRoots rest = SolveQuadraticEquation(a, b, c);
    if (rest.imaginary != 0) {
      r1 = 0, r2 = r3 = rest.real;
    } else {
      r1 = rest.x1, r2 = rest.x2, r3 = 0;
    }
    return;
  }
  double A = double(b) * b - 3.0 * a * c, B = double(b) * c - 9.0 * a * d, C = double(c) * c - 3.0 * b * d;
  double delta = B * B - 4 * A * C;
  // All three roots coincide; this must come first, as delta is 0 here too and B / A would be 0 /
  // 0.
  if (A == 0 && B == 0) {
    r1 = r2 = r3 = float(-b / (3.0 * a));
  } else if (delta > 0) {
    double y1 = std::cbrt(A * b + 1.5 * a * (-B + std::sqrt(delta)));
    double y2 = std::cbrt(A * b + 1.5 * a * (-B - std::sqrt(delta)));
    r1 = float((-b - (y1 + y2)) / (3.0 * a));
    r2 = r3 = float((-2.0 * b + y1 + y2) / (6.0 * a));
  } else if (delta == 0) {
    // 1, -6, 9, -4 gives A = 9, B = -18 and k = -2: the single root 4 and the double root 1.
    double k = B / A;
    r1 = float(-b / double(a) + k);
    r2 = r3 = float(-k / 2);
  } else {
    // Three different real roots, for which A is positive. 1, -6, 11, -6 gives an angle of 30
    // degrees and the roots 1, 3 and 2, so they aren't sorted.
    double angle = std::acos((2 * A * b - 3.0 * a * B) / (2 * std::sqrt(A * A * A))) / 3;
    double root = std::sqrt(A), cosine = std::cos(angle), sine = std::sqrt(3.0) * std::sin(angle);
    r1 = float((-b - 2 * root * cosine) / (3.0 * a));
    r2 = float((-b + root * (cosine + sine)) / (3.0 * a));
    r3 = float((-b + root * (cosine - sine)) / (3.0 * a));
  }
}

}  // namespace core::Utils

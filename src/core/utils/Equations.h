#pragma once
// The game doesn't use this yet.
// Angles in degrees, and the roots of equations.

namespace core::Utils {

enum class enTriCorn { sin, cos, tan, cot, asin, acos, atan, acot };
double Tricorn(double n, enTriCorn function);

float GetCubeRoot(float value);

// The roots of a·x² + b·x + c = 0: two real ones, or real ± virtual·i.
struct QuadraticRoots {
  float x1 = 0, x2 = 0;
  float real = 0, imaginary = 0;  // imaginary: 0 when both are real
};
QuadraticRoots SolveQuadraticEquation(float a, float b, float c);
// The roots of a·x³ + b·x² + c·x + d = 0. Where only one is real, the others are set to the real part of the
// complex pair.
void SolveEquations(float a, float b, float c, float d, float& r1, float& r2, float& r3);

}  // namespace core::Utils

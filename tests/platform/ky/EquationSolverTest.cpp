/*
 * Lets the solver find the corners of a triangle from the lengths of its sides. Equations are
 * functions that become zero when they are met, and they receive the values of their variables in
 * the order in which these were listed. The tests check which solution is reached, what is left
 * after a failure, and that repeated equations do no harm.
 */
#include "ky/EquationSolver.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

using kyx::EquationSolver;

double Distance(const double* v)
{
    return std::hypot(v[2] - v[0], v[3] - v[1]);
}

// A triangle whose first side lies still on the X axis: the third corner follows its sides, and stays above.
struct Triangle
{
    // Declared first, because the initialisers of the corners already add their variables to it.
    EquationSolver solver;
    EquationSolver::Variable a[2]{solver.AddVariable(0), solver.AddVariable(0)};
    EquationSolver::Variable b[2]{solver.AddVariable(4), solver.AddVariable(0)};
    EquationSolver::Variable c[2]{solver.AddVariable(4), solver.AddVariable(3)};

    explicit Triangle(double longest)
    {
        // Fixing one corner stops the triangle from sliding, and the next equation stops it from
        // turning.
        solver.Fix(a[0]);
        solver.Fix(a[1]);
        solver.AddEquation({a[1], b[1]}, [](const double* v) { return v[1] - v[0]; });
        solver.AddEquation({a[0], a[1], b[0], b[1]}, [](const double* v) { return Distance(v) - 4; });
        solver.AddEquation({b[0], b[1], c[0], c[1]}, [](const double* v) { return Distance(v) - 3; });
        solver.AddEquation({a[0], a[1], c[0], c[1]}, [longest](const double* v) { return Distance(v) - longest; });
    }
};

TEST(EquationSolver, GoesToTheNearestSolution)
{
    const struct
    {
        double longest, x, y;
    } cases[] = {{5, 4, 3}, {6, 5.375, 2.66634}, {1.5, 1.15625, 0.95556}, {6.999, 6.99825, 0.10245}};
    for (const auto& [longest, x, y] : cases) {
        Triangle triangle(longest);
        ASSERT_TRUE(triangle.solver.Solve()) << longest;
        EXPECT_NEAR(triangle.solver.GetValue(triangle.c[0]), x, 1e-4) << longest;
        EXPECT_NEAR(triangle.solver.GetValue(triangle.c[1]), y, 1e-4) << longest;
    }
}

TEST(EquationSolver, LeavesEverythingWhereThereIsNoSolution)
{
    // Sides of 4 and 3 reach 7 at most, so 8 can't be met, and the start values must come back
    // exactly.
    Triangle triangle(8);
    EXPECT_FALSE(triangle.solver.Solve());
    EXPECT_EQ(triangle.solver.GetValue(triangle.c[0]), 4);
    EXPECT_EQ(triangle.solver.GetValue(triangle.c[1]), 3);
}

TEST(EquationSolver, BearsEquationsThatSayTheSame)
{
    Triangle triangle(6);
    const auto& [ax, ay] = triangle.a;
    const auto& [bx, by] = triangle.b;
    triangle.solver.AddEquation({ax, ay, bx, by}, [](const double* v) { return Distance(v) - 4; });
    // With a at y = 0 and b level with it, this already follows. Six equations now act on four
    // free variables, yet they agree.
    triangle.solver.AddEquation({by}, [](const double* v) { return v[0]; });
    ASSERT_TRUE(triangle.solver.Solve());
    EXPECT_NEAR(triangle.solver.GetValue(triangle.c[0]), 5.375, 1e-8);
}

} // namespace

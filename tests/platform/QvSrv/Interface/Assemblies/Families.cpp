// Whoever has an assembly that must go together adds it here: its parts, with the sizes that they may have, and for
// each component where that belongs and how far from there somebody drops it.
#include "Families.h"

#include <cmath>

namespace {
constexpr double kPitch = 3.2; // of holes in furniture

// Its origin lies under the head.
Part MakeScrew(const std::string& name, double radius, double length)
{
    // The shank reaches down from the origin and the head, .2 wider, sits above it, so a screw
    // belongs exactly at the mouth of its hole. The name serves for the interface too: the hole
    // must bear the same one.
    Part screw(name);
    screw.Cylinder({0, 0, -length}, radius, length).Cylinder({0, 0, 0}, radius + .2, .3);
    return screw.Rims(name, {{0, 0, 0}}, kDown, radius + .2);
}

// Its holes have interfaces on both sides.
Part MakeFlange(const std::string& name, const Points& holes, double radius, double thick, bool hasNeck,
                const std::string& inner, const std::string& outer, bool isOuterFirst)
{
    Part flange(name);
    // The name decides the shape: only a part called exactly "lower" has its neck below and its
    // inner side on top. Any other name gives the upper flange.
    const bool isLower = name == "lower";
    const Points upper = Move(holes, thick * kUp);
    // Holes only cuts; the interfaces come from Rims below, once for each side, as the two sides
    // can bear different names.
    flange.Cylinder({0, 0, 0}, radius, thick).Holes(upper, kUp, .4, thick);
    if (hasNeck)
        flange.Cylinder({0, 0, isLower ? -8 : thick}, (radius - 1.5) / 2, 8);
    for (const bool isOuter : {isOuterFirst, !isOuterFirst}) {
        // The inner side is the one that touches the other flange. For the lower flange that is
        // its top, for the upper one its bottom, and the outer side is the opposite one. The flag
        // isOuterFirst changes nothing but the order in which the two are added.
        const bool isUp = isLower != isOuter;
        flange.Rims(isOuter ? outer : inner, isUp ? upper : holes, isUp ? kUp : kDown, .4);
    }
    return flange;
}
} // namespace

std::vector<AssemblyFamily> GetAssemblyFamilies()
{
    std::vector<AssemblyFamily> families;
    // A plain function pointer, so a family can capture nothing and gets its numbers from size
    // alone. The name becomes part of a test's name and of a folder: letters and digits only, and
    // no name twice. The known faults are listed by name and seed, so drawing sizes in another
    // order, or one more, can make such a seed mean another assembly.
    const auto add = [&](const std::string& name, void (*draw)(AssemblyPlan& plan, Sizes& size)) {
        families.push_back({name, draw});
    };

    // --- Furniture

    // Boards with two dowels at each end, between two sides with rows of holes.
    add("Shelf", [](AssemblyPlan& shelf, Sizes& size) {
        const double thick = size(1.6, 2.4), depth = size(25, 40), length = size(40, 100);
        const int rows = size.Count(4, 6);
        Part left("left"), right("right"), board("board");
        left.Box({0, 0, 0}, {thick, depth, (rows + 2) * kPitch});
        right.Box({0, 0, 0}, {thick, depth, (rows + 2) * kPitch});
        board.Box({0, 0, 0}, {length, depth, thick});
        // Taking off half the thickness puts the first row of holes at one pitch, and row n at n *
        // 3.2. A board laid at row * kPitch - thick / 2 has its dowels there: with a thickness of
        // 2, row 3 is at 9.6 and the board at 8.6.
        const Points ends{{0, 3.7, thick / 2}, {0, depth - 3.7, thick / 2}},
            holes = Repeat(Move(ends, (kPitch - thick / 2) * kUp), rows, kPitch * kUp);
        // The inner face of the left side is at x = thick, that of the right one at x = 0, so only
        // the left holes are moved.
        left.Bore("dowel", Move(holes, thick * kRight), kRight, .4, 1);
        right.Bore("dowel", holes, kLeft, .4, 1);
        board.Bore("dowel", ends, kLeft, .4, 1).Bore("dowel", Move(ends, length * kRight), kRight, .4, 1);
        shelf.Put(left, {{0, 0, 0}});
        shelf.Put(right, {{thick + length, 0, 0}, {size(.5, 15), size.About(2), size.About(.4)}});
        // Steps of two rows or more leave at least 6.4 between boards that are at most 2.4 thick.
        // The drop is spread by .6 in height, well below half a pitch, so that the row meant stays
        // the nearest.
        for (int row = size.Count(1, 3); row <= rows; row += size.Count(2, 5))
            shelf.Put(board, {{thick, 0, row * kPitch - thick / 2}, {size(.2, 12), size.About(3), size.About(.6)}});
    });

    // Two of them on an upright, with one or two rows of bolts. There is room for both, wherever the first one comes.
    add("Brackets", [](AssemblyPlan& wall, Sizes& size) {
        wall.TryAsideToo();
        // A bracket covers need rows. Of 3 * need rows the first one leaves 2 * need, split above
        // and below it, so on one side there are always enough for the second.
        const int span = size.Count(1, 2), need = span + 1, count = 3 * need, columns = size.OneOf({1, 1, 2});
        const double pitch = size.OneOf({2.5, 3.2, 5.0}), edge = size(1, 2);
        // Keeps the columns in the middle: one gives a width of 2 edges with the bolt at 1, two
        // give 6 edges with bolts at 1 and 5.
        const double width = (4 * columns - 2) * edge;
        const Points lowest = Repeat({{0, edge, 1}}, columns, 4 * edge * kBack);
        Part upright("upright"), bracket("bracket");
        upright.Box({0, 0, 0}, {2, width, count * pitch + 3});
        // The lowest row comes to z = 1 + 2 = 3. A bracket put at 2 + row * pitch has its lower
        // bolt 1 above its origin, which is the same height.
        upright.Bore("bolt", Repeat(Move(lowest, {2, 0, 2}), count, pitch * kUp), kRight, .3, 2);
        bracket.Box({0, 0, 0}, {size(10, 30), width, span * pitch + 2});
        // Bolts only in its first and last row: with a span of 2 the row between stays empty.
        bracket.Bore("bolt", Repeat(lowest, 2, span * pitch * kUp), kLeft, .3, 1);
        wall.Put(upright, {{0, 0, 0}});
        // The upper bracket starts at least need rows above the lower and at most at 2 * need, so
        // its last bolt is still in row count - 1. With need = 2 and lower = 1, upper is 3 or 4 of
        // the rows 0 to 5.
        const int lower = size.Count(0, need), upper = lower + need + size.Count(0, need - lower);
        for (const int row : {lower, upper})
            wall.Put(bracket, {{2, 0, 2 + row * pitch}, {size(.2, 20), size.About(.7 * edge), size.About(.2 * pitch)}});
    });

    // For drawers, with two screws each in a side with two rows of holes.
    add("Rails", [](AssemblyPlan& cabinet, Sizes& size) {
        cabinet.TryAsideToo();
        const int count = size.Count(5, 7);
        const double rear = 3.7 + size.Count(5, 9) * kPitch;
        const Points screws{{0, 3.7, 2.2}, {0, rear, 2.2}};
        Part side("side"), rail("rail");
        side.Box({0, 0, 0}, {1.8, rear + size(5, 20), count * kPitch + 8});
        // Screws sit 2.2 above the foot of a rail, so holes start at 2.2 + 2.8 = 5, and a rail at
        // 2.8 + i * kPitch meets row i.
        side.Bore("slide", Repeat(Move(screws, {1.8, 0, 2.8}), count, kPitch * kUp), kRight, .25, 1.2);
        rail.Box({0, 0, 0}, {1.3, rear + 5, 4.5}).Bore("slide", screws, kLeft, .25, 1.3);
        cabinet.Put(side, {{0, 0, 0}});
        int room = 2;
        // A rail is 4.5 high and the pitch only 3.2, so neighbouring rows would make two rails
        // overlap; a step of two gives 6.4. The room ends it after two rails.
        for (int i = 0; i < count && room > 0; i += size.Count(2, 6), --room)
            cabinet.Put(rail, {{1.8, 0, 2.8 + i * kPitch}, {size(.2, 15), size.About(6), size.About(1.2)}});
    });

    // On the runners of a cabinet, against its left side, level with its front.
    add("Drawers", [](AssemblyPlan& chest, Sizes& size) {
        const double width = size(30, 80), depth = size(30, 60), height = size(10, 25), wall = 2;
        // When only equals count, every compartment gets a side interface; otherwise just the one
        // with that number.
        const int count = size.Count(3, 4), only = size.OneIn(3) ? count : size.Count(0, count - 1);
        Part cabinet("cabinet"), drawer("drawer");
        cabinet.Box({0, 0, 0}, {width + 2 * wall, depth, count * height + wall});
        // Starts in front of the cabinet and ends above it, so that front and top are open. A back
        // 1 thick, the bottom and both sides remain.
        cabinet.Cut({wall, -1, wall}, {wall + width, depth - 1, count * height + wall + 1});
        // Begins at 1, since the lowest drawer stands on the bottom itself, which gets a runner
        // interface below as well.
        for (int i = 1; i < count; ++i) {
            const double z = wall + i * height;
            cabinet.Box({wall, 0, z - 1}, {wall + 1.5, depth - 1, z});
            cabinet.Box({wall + width - 1.5, 0, z - 1}, {wall + width, depth - 1, z});
        }
        for (int i = 0; i < count; ++i) {
            const double z = wall + i * height;
            // This point is on the left strip, while the drawer has its own in the middle of its
            // bottom. In the right place the two points don't meet, only the faces do: the side
            // and the front have to settle the rest.
            cabinet.Mate("runner", {wall + .7, depth / 2, z}, kUp);
            if (i == only || only == count) // mostly but one of the strips between the runners has an interface
                cabinet.Mate("side", {wall, depth / 2, z + height / 2}, kRight);
        }
        // Mate is for faces that look at each other, as up and down at the runner. Flush is for
        // faces that look the same way and shall be level, so both fronts are given as kFront.
        cabinet.Flush("front", {wall / 2, 0, height}, kFront);
        // The drawer ends before the back, which takes 1 of the depth. Its height leaves .5 free
        // under the strips above, which hang 1 below the next compartment.
        const double length = depth - size(1, 8), high = height - 1.5;
        drawer.Box({0, 0, 0}, {width, length, high}).Mate("runner", {width / 2, length / 2, 0}, kDown);
        drawer.Mate("side", {0, length / 2, high / 2}, kLeft).Flush("front", {width / 2, 0, high / 2}, kFront);

        chest.Put(cabinet, {{0, 0, 0}});
        // The first drawer is put in any case, so that the chest never stays empty.
        for (int i = 0; i < count; ++i)
            if (i == 0 || !size.OneIn(4))
                chest.Put(drawer, {{wall, 0, wall + i * height},
                                   {size.About(3), -size(0, depth), size(-.3 * height, .4 * height)}});
    });

    // In the compartments of a cabinet, which lie beside and above each other.
    add("Trays", [](AssemblyPlan& rack, Sizes& size) {
        const double width = size(30, 80), depth = size(30, 60), height = size(10, 25), wall = 2;
        const int columns = size.Count(1, 2), rows = size.Count(2, 3), only = size.Count(0, rows);
        Part cabinet("cabinet"), tray("tray");
        cabinet.Box({0, 0, 0}, {columns * (width + wall) + wall, depth, rows * height + wall});
        for (int column = 0; column < columns; ++column)
            for (int row = 0; row < rows; ++row) {
                const double x = wall + column * (width + wall), z = wall + row * height;
                // Cutting height - wall leaves a shelf as thick as the wall between two
                // compartments.
                cabinet.Cut({x, -1, z}, {x + width, depth - 1, z + height - wall});
                cabinet.Mate("under", {x + width / 2, depth / 2, z}, kUp);
                if (row == only || only == rows)
                    cabinet.Mate("side", {x, depth / 2, z + height / 4}, kRight);
            }
        cabinet.Flush("front", {wall / 2, 0, height}, kFront);
        // One choice of three makes the tray 2 narrower than its compartment. It still belongs at
        // the left, where the side interface is.
        const double wide = width - size.OneOf({0, 0, 2}), length = depth - size(3, 10),
                     high = height - wall - size(1, 4);
        tray.Box({0, 0, 0}, {wide, length, high}).Mate("under", {wide / 2, length / 2, 0}, kDown);
        tray.Mate("side", {0, length / 2, high / 2}, kLeft).Flush("front", {wide / 2, 0, high / 2}, kFront);

        rack.Put(cabinet, {{0, 0, 0}});
        // Counts up through one column and then goes on to the next: with 3 rows, i = 4 is column
        // 1, row 1. The division must stay one of whole numbers.
        for (int i = size.Count(0, 1); i < columns * rows; i += size.Count(1, 2)) {
            // Either the tray lies wholly in front of the cabinet, 1 to 10 clear of it, or it is
            // already pushed in at least halfway along the depth.
            const double before = size.OneIn(2) ? length + size(1, 10) : size(0, depth / 2);
            rack.Put(tray, {{wall + i / rows * (width + wall), 0, wall + i % rows * height},
                            {size.About(2), -before, size(-1, 2)}});
        }
    });

    // Two sides, bottom and top, held by their faces.
    add("Carcass", [](AssemblyPlan& carcass, Sizes& size) {
        const double length = size(40, 120), depth = size(25, 60), height = size(40, 200), thick = size(1.6, 2.4);
        Part left("left"), right("right"), board("board");
        // The board gets both an under and an upper face, so that the same part can be the bottom,
        // level with the lower ends of the sides, or the top, level with their upper ends.
        const auto addSides = [&](Part& part, double x, double z) {
            part.Box({0, 0, 0}, {x, depth, z}).Flush("front", {x / 2, 0, z / 2}, kFront);
            part.Flush("under", {x / 2, depth / 2, 0}, kDown).Flush("upper", {x / 2, depth / 2, z}, kUp);
        };
        addSides(left, thick, height);
        addSides(right, thick, height);
        addSides(board, length, thick);
        left.Mate("end", {thick, depth / 2, height / 2}, kRight);
        right.Mate("end", {0, depth / 2, height / 2}, kLeft);
        board.Mate("end", {0, depth / 2, thick / 2}, kLeft).Mate("end", {length, depth / 2, thick / 2}, kRight);

        carcass.Put(left, {{0, 0, 0}});
        carcass.Put(right, {{thick + length, 0, 0}, {size(0, 10), size.About(4), size.About(3)}});
        for (const double z : {0.0, height - thick})
            carcass.Put(board, {{thick, 0, z}, {size(0, 8), size.About(5), size.About(4)}});
    });

    // Four legs under the corners of a top. Each has two faces that are level with its edges.
    add("Table", [](AssemblyPlan& table, Sizes& size) {
        const double length = size(60, 200), width = size(40, 100), thick = size(2, 4), edge = size(3, 8),
                     height = size(30, 80);
        Part top("top"), leg("leg");
        top.Box({0, 0, 0}, {length, width, thick}).Mate("leg", {length / 2, width / 2, 0}, kDown);
        top.Flush("edge", {length / 2, 0, thick / 2}, kFront).Flush("edge", {length / 2, width, thick / 2}, kBack);
        top.Flush("edge", {0, width / 2, thick / 2}, kLeft).Flush("edge", {length, width / 2, thick / 2}, kRight);
        leg.Box({0, 0, 0}, {edge, edge, height}).Mate("leg", {edge / 2, edge / 2, height}, kUp);
        leg.Flush("edge", {edge / 2, 0, height / 2}, kFront).Flush("edge", {0, edge / 2, height / 2}, kLeft);

        table.Put(top, {{0, 0, height}});
        const auto putLeg = [&](double x, double y, double turned) { // but it is put straight
            // A leg turned about its origin covers other ground than a straight one. This shift
            // brings the straight one over the same corner: at (length, 0) with an edge of 5, both
            // reach from length - 5 to length.
            const PkGeVector3d straight{x > 0 ? -edge : 0, y > 0 ? -edge : 0, 0};
            table.Put(leg, {.at = {x, y, 0},
                            .off = straight + PkGeVector3d{size.About(6), size.About(6), -size(0, 16)},
                            .turned = turned});
        };
        // Each quarter turn brings the two level faces to the outside of the next corner. At 90
        // degrees the front face looks to the right and the left one to the front.
        putLeg(0, 0, 0);
        putLeg(length, 0, 90);
        putLeg(length, width, 180);
        putLeg(0, width, 270);
    });

    // Hangs on the two pins of a post.
    add("Door", [](AssemblyPlan& entrance, Sizes& size) {
        const double height = size(60, 200), low = size(8, 25);
        const bool areAlike = size.OneIn(2);
        Part post("post"), door("door");
        post.Box({0, 0, 0}, {5, 5, height});
        door.Box({0, 0, 0}, {size(40, 90), 3, height});
        for (const double z : {low, height - low}) {
            // With one name for both hinges, only their heights tell which belongs to which.
            // Comparing the doubles is exact here, as z is a copy of low.
            const std::string name = areAlike ? "hinge" : z == low ? "lower" : "upper";
            post.Box({5, -.5, z - 3}, {6.5, .5, z}).Bore(name, {{6, 0, z}}, kUp, .3, 2.5);
            // The axis is .8 left of the door's origin. With the door at 6.8 it comes to x = 6,
            // where the post has its holes.
            door.Cylinder({-.8, 0, z}, .95, 3).Bore(name, {{-.8, 0, z}}, kDown, .3, 2.5);
        }
        entrance.Put(post, {{0, 0, 0}});
        entrance.Put(door, {.at = {6.8, 0, 0},
                            .off = {size(0, 20), size(-10, 3), size(-5, 8)},
                            .putTurned = size.OneOf({0.0, 0.0, -size(10, 90)})});
    });

    // Two of them, with two screws in the post and two in the door.
    add("Hinges", [](AssemblyPlan& entrance, Sizes& size) {
        const double height = size(50, 200), thick = size(1.8, 4), pitch = size(2, 3.5), wide = size(2.5, 4),
                     low = size(8, 20);
        const std::string inDoor = size.OneIn(2) ? "post" : "door";
        Part post("post"), door("door"), hinge("hinge");
        post.Box({0, 0, 0}, {6, thick, height});
        door.Box({0, 0, 0}, {size(30, 90), thick, height});
        hinge.Box({0, 0, 0}, {2 * wide, .3, pitch + 2});
        // The upper start is lowered by the pitch, so that the last screw is as far from the top
        // as the first is from the bottom.
        const double starts[]{low, height - low - pitch};
        const Points screws = Repeat({{0, 0, 0}}, 2, pitch * kUp),
                     all = Repeat(Move(screws, low * kUp), 2, (starts[1] - low) * kUp);
        // The hinge lies at 6 - wide, with holes at wide / 2 and wide * 1.5. That gives 6 - wide /
        // 2 in the post and 6 + wide / 2 in the door, which starts at 6: for wide = 3, x = 4.5 and
        // 7.5.
        post.Bore("post", Move(all, (6 - wide / 2) * kRight), kFront, .2, 1);
        door.Bore(inDoor, Move(all, wide / 2 * kRight), kFront, .2, 1);
        hinge.Bore("post", Move(screws, {wide / 2, .3, 1}), kBack, .2, .3);
        hinge.Bore(inDoor, Move(screws, {wide * 1.5, .3, 1}), kBack, .2, .3);
        entrance.Put(post, {{0, 0, 0}});
        entrance.Put(door, {{6, 0, 0}, {.3 + size.About(.4 * wide), size(.5, 8), size.About(.4 * pitch)}});
        // The spread sideways and in height is below half of the distance between the holes, so
        // that the right ones remain the nearest.
        for (const double start : starts)
            entrance.Put(hinge,
                         {{6 - wide, -.3, start - 1}, {size.About(.4 * wide), -size(1, 10), size.About(.45 * pitch)}});
    });

    // Holds a board on a wall with a row of holes.
    add("Angle", [](AssemblyPlan& wall, Sizes& size) {
        const int count = size.Count(5, 8);
        // The row is that of the lowest screw in the angle. Stopping at count - 3 leaves two more
        // rows above it, for a long angle with three holes.
        const double length = size(4, 8), width = 3, thick = .4, row = 3 + size.Count(2, count - 3) * kPitch;
        const std::string inBoard = size.OneIn(2) ? "wall" : "board";
        Part upright("wall"), angle("angle"), board("board");
        upright.Box({0, 0, 0}, {2, width, count * kPitch + 4});
        upright.Bore("wall", Repeat({{2, width / 2, 3}}, count, kPitch * kUp), kRight, .25, 2);
        angle.Box({0, 0, -length}, {thick, width, 0}).Box({0, 0, -thick}, {length + 2, width, 0});
        // Holes follow at the pitch of the wall until they would come too near to the arm, which
        // is .4 thick. A length of 6 gives -5.2 and -2; the next, 1.2, is too high.
        for (double z = .8 - length; z < -thick - .3; z += kPitch)
            angle.Bore("wall", {{0, width / 2, z}}, kLeft, .25, thick);
        board.Box({0, 0, 0}, {size(20, 40), width, 1.8});
        const Points screws = Repeat({{1.5, width / 2, 0}}, 2, (length - .5) * kRight);
        angle.Bore(inBoard, screws, kUp, .25, thick);
        board.Bore(inBoard, screws, kDown, .25, 1);
        // The lowest hole is length - .8 below the upper face of the arm. Adding this to the row
        // gives the height of that face, which is the origin of the angle and carries the board.
        const double z = row - .8 + length;
        wall.Put(upright, {{0, 0, 0}});
        wall.Put(angle, {{2, 0, z}, {size(.3, 10), size.About(1), size.About(1)}});
        wall.Put(board, {{2, 0, z}, {size.About(1.5), size.About(1), size(1.5, 6)}});
    });

    // --- Machines

    // On another one, and then its bolts.
    add("Flange", [](AssemblyPlan& pipe, Sizes& size) {
        const double radius = size(5, 15), thick = size(1, 2);
        const bool hasNeck = size.OneIn(2), isOuterFirst = size.OneIn(2);
        const Points holes = Circle(radius - 1.5, size.OneOf({4, 4, 6}));
        const Part bolt = MakeScrew("bolt", .4, 2 * thick + .5);
        // Equal holes on a circle fit after several different turns, so no single hole can be
        // demanded.
        pipe.TakeAnyHole();
        // Only the inner sides share the name flange. The outer ones are called nut and bolt, so
        // that they can't match each other, and the bolts go in from above.
        pipe.Put(MakeFlange("lower", holes, radius, thick, hasNeck, "flange", "nut", isOuterFirst), {{0, 0, 0}});
        // The turn is spread by less than half the angle between two holes: with 4 holes they are
        // 90 degrees apart, and the spread is 42.5.
        pipe.Put(MakeFlange("upper", holes, radius, thick, hasNeck, "flange", "bolt", isOuterFirst),
                 {.at = {0, 0, thick},
                  .off = {size.About(2), size.About(2), size(.3, 10)},
                  .putTurned = size.OneOf({0.0, 0.0, size.About(170.0 / double(holes.size()))})});
        // The mouths are on top of both flanges, at twice the thickness, and the bolts stick out
        // by .5 below.
        for (const PkGePoint3d& hole : Move(holes, 2 * thick * kUp))
            if (size.OneIn(2))
                pipe.Put(bolt, {hole, {size.About(.5), size.About(.5), size(3, 12)}});
    });

    // Both stand on the ground beside each other. The outer sides of their holes would match too.
    add("FlangeBeside", [](AssemblyPlan& pipe, Sizes& size) {
        const double radius = size(5, 12), thick = size(1, 2);
        const Points holes = Circle(radius - 1.5, size.OneOf({2, 3, 4}));
        // Called bolt, the inner sides have the same name as the outer ones, and then the name no
        // longer tells which sides belong together.
        const std::string inner = size.OneOf({"flange", "flange", "bolt"});
        const bool isOuterFirst = size.OneIn(2);
        pipe.TakeAnyHole();
        pipe.Put(MakeFlange("lower", holes, radius, thick, true, inner, "bolt", isOuterFirst), {{0, 0, 0}});
        // Moved by more than two radii, the discs lie clear of each other. Taking off the
        // thickness brings the lower face to 0, level with that of the other flange, or up to 3
        // below.
        pipe.Put(
            MakeFlange("upper", holes, radius, thick, true, inner, "bolt", isOuterFirst),
            {{0, 0, thick}, {2 * radius + size(1, 10), size.About(5), -thick - size.OneOf({0.0, 0.0, size(0, 3)})}});
    });

    // On a housing, and its screws.
    add("Cover", [](AssemblyPlan& box, Sizes& size) {
        box.TryAsideToo();
        const double length = size(12, 40), width = size(8, 25), height = size(5, 20), thick = size(.6, 1.5);
        const Points holes = Corners({1, 1, height}, length - 2, width - 2);
        Part housing("housing"), cover("cover");
        const Part screw = MakeScrew("screw", .3, thick + 1);
        housing.Box({0, 0, 0}, {length, width, height}).Bore("cover", holes, kUp, .3, 1.5);
        cover.Box({0, 0, 0}, {length, width, thick});
        // The holes were given at the top of the housing. Moved by thick - height they lie at the
        // top of the cover, for the screws, and moved down by the height at its bottom, for the
        // housing.
        cover.Bore("screw", Move(holes, (thick - height) * kUp), kUp, .3, thick);
        cover.Rims("cover", Move(holes, height * kDown), kDown, .3);
        box.Put(housing, {{0, 0, 0}});
        box.Put(cover, {{0, 0, height}, {size.About(1.5), size.About(1.5), size(.3, 10)}});
        for (const PkGePoint3d& hole : Move(holes, thick * kUp))
            if (size.OneIn(2))
                box.Put(screw, {hole, {size.About(.6), size.About(.6), size(2, 9)}});
    });

    // On a housing, over which it lies crosswise: no two of its holes fit as it was drawn, or only nearly.
    add("CrosswiseCover", [](AssemblyPlan& box, Sizes& size) {
        // Either clearly oblong, or so nearly square that the holes are only .05 to .5 off without
        // the turn. Both numbers are drawn before one is chosen.
        const double length = size(12, 40), width = size.OneOf({size(5, .8 * length), length - size(.05, .5)}),
                     thick = size(.6, 1.5);
        Part housing("housing"), cover("cover");
        housing.Box({0, 0, 0}, {length, width, 3}).Bore("cover", Corners({1, 1, 3}, length - 2, width - 2), kUp, .3, 1);
        cover.Box({0, 0, 0}, {width, length, thick});
        const Points holes = Corners({1, 1, 0}, width - 2, length - 2);
        cover.Bore("cover", holes, kDown, .3, thick);
        if (size.OneIn(2))
            cover.Rims("cover", Move(holes, thick * kUp), kUp, .3);
        box.TakeAnyHole();
        box.Put(housing, {{0, 0, 0}});
        // Turned, the cover reaches from 0 to length; straight, it would start at length. With 20
        // by 10 the shift is (-15, -5), so that it covers x from 5 to 15 and y from -5 to 15,
        // around the same middle (10, 5).
        const PkGeVector3d straight{-(length + width) / 2, (width - length) / 2, 0}; // middle over middle
        box.Put(cover, {.at = {length, 0, 3},
                        .off = straight + PkGeVector3d{size.About(1.5), size.About(1.5), size(.3, 10)},
                        .turned = 90});
    });

    // In its seat, and a shaft in it.
    add("Bearing", [](AssemblyPlan& machine, Sizes& size) {
        const double radius = size(1.5, 4), width = size(1, 2), length = size(10, 30), bore = radius / 2,
                     middle = radius + 2, height = width + size(1, 3);
        Part housing("housing"), bearing("bearing"), shaft("shaft");
        const PkGePoint3d seat{middle, middle, height - width};
        housing.Box({0, 0, 0}, {2 * middle, 2 * middle, height}).Holes({seat + width * kUp}, kUp, radius, width);
        // The lower hole is .5 narrower, which leaves a ledge for the bearing. The interface is on
        // this ledge and not at the mouth above.
        housing.Holes({seat}, kUp, radius - .5, height - width).Rims("bearing", {seat}, kUp, radius);
        bearing.Cylinder({0, 0, 0}, radius, width).Bore("shaft", {{0, 0, width}}, kUp, bore, width);
        bearing.Rims("bearing", {{0, 0, 0}}, kDown, radius);
        shaft.Cylinder({0, 0, 0}, bore, length).Cylinder({0, 0, length / 2}, bore + .3, length / 2);
        shaft.Rims("shaft", {{0, 0, length / 2}}, kDown, bore + .3);

        machine.Put(housing, {{0, 0, 0}});
        machine.Put(bearing, {seat, {size.About(12), size.About(8), size(-3, 10)}});
        // The shoulder is halfway up the shaft, so this height puts it on the bearing, whose upper
        // face is level with the housing.
        machine.Put(shaft, {{middle, middle, height - length / 2}, {size.About(12), size.About(8), size.About(20)}});
    });

    // In the holes under a frame.
    add("Feet", [](AssemblyPlan& machine, Sizes& size) {
        machine.TryAsideToo();
        const double length = size(40, 200), width = size(30, 100), edge = size(2, 5), height = size(3, 30);
        Points holes = Corners({edge, edge, 0}, length - 2 * edge, width - 2 * edge);
        if (size.OneIn(3))
            holes.insert(holes.end(), {{length / 2, edge, 0}, {length / 2, width - edge, 0}});
        Part frame("frame"), foot("foot");
        frame.Box({0, 0, 0}, {length, width, 3}).Bore("foot", holes, kDown, .5, 3);
        // The thin pin on top fits the hole in the frame, and the foot carries the frame on the
        // shoulder around it.
        foot.Cylinder({0, 0, 0}, .8 * edge, height).Cylinder({0, 0, height}, .5, 1);
        foot.Rims("foot", {{0, 0, height}}, kUp, .5);

        machine.Put(frame, {{0, 0, height}});
        // Keeps the spread below half the distance between two holes, also with the two in the
        // middle. For 40 by 30 with an edge of 5 the holes are 15 and 20 apart, and the spread is
        // 2.7 and 6.
        const double along = .2 * std::min(length / 3, width / 2), across = .2 * width;
        for (const PkGePoint3d& hole : holes)
            machine.Put(foot, {hole, {size.About(along), size.About(across), -size(0, 16)}});
    });

    // Two at one end of a frame, with four screws each.
    add("Casters", [](AssemblyPlan& cart, Sizes& size) {
        cart.TryAsideToo();
        const double width = size(35, 80), edge = size(2, 4), height = size(6, 14), longer = size(5, 9),
                     shorter = longer * size.OneOf({1.0, .75});
        // The second caster is moved so far that its plate, which is 2 wider than its screws, ends
        // at width - edge + 2. An edge of at least 2 keeps it under the frame.
        const Points screws = Corners({1, 1, 0}, longer, shorter),
                     places = Repeat({{edge, edge, 0}}, 2, (width - 2 * edge - shorter) * kBack);
        Part frame("frame"), caster("caster");
        caster.Box({0, 0, -.5}, {longer + 2, shorter + 2, 0}).Bore("screw", screws, kUp, .3, .5);
        caster.Cylinder({longer / 2 + 1, shorter / 2 + 1, -height}, 2.5, height - .5);
        frame.Box({0, 0, 0}, {size(50, 150), width, 3});
        // Uses the distance between the places, so that the holes follow when these are changed.
        frame.Bore("screw", Repeat(Move(screws, {edge, edge, 0}), 2, places[1] - places[0]), kDown, .3, 3);

        cart.Put(frame, {{0, 0, height}});
        for (const PkGePoint3d& place : Move(places, height * kUp))
            cart.Put(caster, {place, {size.About(2), size.About(2), -size(0, 10)}});
    });

    // With a boss and four screws each, beside each other on a plate.
    add("Motors", [](AssemblyPlan& machine, Sizes& size) {
        machine.TryAsideToo();
        const double edge = size(4, 12), thick = size(.5, 1.5), height = size(5, 15);
        const int count = size.Count(1, 2);
        const PkGePoint3d middle{edge / 2, edge / 2, 0};
        // .12 and .76 leave .12 on the other side too, so the square of screws is in the middle of
        // the motor, around the boss.
        const Points screws = Corners({.12 * edge, .12 * edge, 0}, .76 * edge, .76 * edge),
                     places = Repeat({{2, 2, thick}}, count, (edge + 3) * kRight);
        Part plate("plate"), motor("motor");
        motor.Box({0, 0, 0}, {edge, edge, height}).Bore("screw", screws, kDown, .25, 1);
        motor.Cylinder(middle + .6 * thick * kDown, .3 * edge, .6 * thick).Rims("boss", {middle}, kDown, .3 * edge);
        plate.Box({0, 0, 0}, {count * (edge + 3) + 1, edge + 4, thick});
        plate.Bore("screw", Repeat(Move(screws, {2, 2, thick}), count, (edge + 3) * kRight), kUp, .25, thick);
        plate.Bore("boss", Move(places, middle.asVector()), kUp, .3 * edge, thick);
        machine.Put(plate, {{0, 0, 0}});
        // The square of screws would fit after any quarter turn as well. A turn spread by 12
        // degrees leaves the drawn position the nearest.
        for (const PkGePoint3d& place : places)
            machine.Put(motor, {.at = place,
                                .off = {size.About(.15 * edge), size.About(.15 * edge), size(.5, 12)},
                                .putTurned = size.OneOf({0.0, 0.0, 0.0, size.About(12)})});
    });

    // Four of them on a base, with the same name on both ends, and a board on them.
    add("Standoffs", [](AssemblyPlan& device, Sizes& size) {
        const double length = size(6, 20), width = size(5, 12), height = size(.5, 2);
        const Points holes = Corners({.5, .5, 0}, length - 1, width - 1);
        Part base("base"), standoff("standoff"), board("board");
        base.Box({-1, -1, -.3}, {length + 1, width + 1, 0}).Bore("standoff", holes, kUp, .16, .3);
        board.Box({0, 0, 0}, {length, width, .16}).Bore("standoff", holes, kDown, .16, .16);
        standoff.Cylinder({0, 0, 0}, .3, height).Holes({{0, 0, height}}, kUp, .15, height);
        // Both ends bear one name, and only the way they look tells them apart: the lower end fits
        // the base and the upper one the board.
        standoff.Rims("standoff", {{0, 0, 0}}, kDown, .3).Rims("standoff", {{0, 0, height}}, kUp, .3);

        device.Put(base, {{0, 0, 0}});
        for (const PkGePoint3d& hole : holes)
            device.Put(standoff, {hole, {size.About(.8), size.About(.8), size(.1, 3)}});
        device.Put(board, {{0, 0, height}, {size.About(.7), size.About(.7), size(.1, 6)}});
    });

    // On the four holes in both sides of a chassis. On the far side they have to turn, if nobody has done it.
    add("Wheels", [](AssemblyPlan& cart, Sizes& size) {
        const double length = size(30, 90), width = size(20, 50), axle = size(.4, .8), thick = size(1, 3);
        Part chassis("chassis"), wheel("wheel");
        chassis.Box({0, 0, 0}, {length, width, 4});
        wheel.Box({-1, 0, -1}, {1, thick, 1}).Bore("axle", {{0, thick, 0}}, kBack, axle, thick / 2);
        const Points front = Repeat({{5, 0, 2}}, 2, (length - 10) * kRight), back = Move(front, width * kBack);
        chassis.Bore("axle", front, kFront, axle, 3).Bore("axle", back, kBack, axle, 3);
        cart.Put(chassis, {{0, 0, 0}});
        for (const PkGePoint3d& hole : front)
            cart.Put(wheel, {hole + thick * kFront, {size.About(3), -size(1, 8), size(-3, 1)}});
        // Turned by 180 degrees, the wheel reaches from its origin back to the chassis, so the
        // origin lies one thickness outside. In one choice of three it is dropped unturned, with
        // its axle hole looking away from the chassis.
        for (const PkGePoint3d& hole : back)
            cart.Put(wheel, {.at = hole + thick * kBack,
                             .off = {size.About(3), size(1, 8), size(-3, 1)},
                             .turned = 180,
                             .putTurned = size.OneOf({0.0, 180.0, 180.0})});
    });

    // In the hole of the side beside which it lies.
    add("Knob", [](AssemblyPlan& device, Sizes& size) {
        const double edge = size(10, 40);
        Part box("box"), knob("knob");
        box.Box({0, 0, 0}, {edge, edge, edge}).Bore("knob", {{0, edge / 2, edge / 2}}, kLeft, .3, 2);
        box.Bore("knob", {{edge, edge / 2, edge / 2}}, kRight, .3, 2);
        knob.Box({0, -1, -1}, {2, 1, 1}).Bore("knob", {{2, 0, 0}}, kRight, .3, 1);
        device.Put(box, {{0, 0, 0}});
        // The hole of the knob looks to the right, so on the left side of the box it fits as it
        // is. On the right it must turn, although the far hole would fit without that.
        if (size.OneIn(2))
            device.Put(knob, {{-2, edge / 2, edge / 2}, {-size(.5, 4), size.About(2), size.About(2)}});
        else
            device.Put(knob, {.at = {edge + 2, edge / 2, edge / 2},
                              .off = {size(-1.5, 2), size.About(2), size.About(2)},
                              .turned = 180});
    });

    // On the ends of a tube. The upper one has to turn over.
    add("Caps", [](AssemblyPlan& device, Sizes& size) {
        const double length = size(10, 60), radius = size(.5, 3);
        Part tube("tube"), cap("cap");
        tube.Cylinder({0, 0, 0}, radius, length).Holes({{0, 0, length}}, kUp, .7 * radius, length);
        tube.Rims("cap", {{0, 0, 0}}, kDown, radius).Rims("cap", {{0, 0, length}}, kUp, radius);
        // The rim is at .5, where the narrower plug begins, so the lower cap belongs .5 below the
        // tube.
        cap.Cylinder({0, 0, 0}, radius, .5).Cylinder({0, 0, .5}, .7 * radius, 1).Rims("cap", {{0, 0, .5}}, kUp, radius);
        device.Put(tube, {{0, 0, 0}});
        // The plug reaches 1.5 above the cap's origin, so with a drop of at least 1.5 it starts
        // wholly below the tube.
        device.Put(cap, {{0, 0, -.5}, {size.About(1), size.About(1), -size(1.5, 4.5)}});
        // Turned over, the cap hangs down from its origin, which therefore lies .5 above the upper
        // end.
        device.Put(cap,
                   {.at = {0, 0, length + .5}, .off = {size.About(1), size.About(1), size(0, 3.5)}, .isOver = true});
    });

    // On a rail, nearer to the one end. It belongs to the other, to which its own end looks.
    add("Carriage", [](AssemblyPlan& device, Sizes& size) {
        const double length = size(30, 100), width = size(4, 12), thick = size(1, 4), side = size(4, 10);
        Part rail("rail"), carriage("carriage");
        rail.Box({0, 0, 0}, {length, width, thick}).Mate("top", {length / 2, width / 2, thick}, kUp);
        rail.Flush("front", {length / 2, 0, thick / 2}, kFront).Flush("end", {0, width / 2, thick / 2}, kLeft);
        rail.Flush("end", {length, width / 2, thick / 2}, kRight);
        carriage.Box({0, 0, 0}, {side, width, side}).Mate("top", {side / 2, width / 2, 0}, kDown);
        carriage.Flush("front", {side / 2, 0, side / 2}, kFront).Flush("end", {0, width / 2, side / 2}, kLeft);
        device.Put(rail, {{0, 0, 0}});
        // Dropped anywhere from the middle to the far end, but it belongs at x = 0: its end looks
        // to the left, as does that end of the rail. The far end bears the same name and looks the
        // other way.
        device.Put(carriage, {{0, 0, thick}, {size(length / 2, length - side), size.About(.4 * width), size(.2, 8)}});
    });

    // With two holes near one end. It lies a little along itself.
    add("Strap", [](AssemblyPlan& device, Sizes& size) {
        const double between = size(2, 8), length = size(20, 50);
        Part base("base"), strap("strap");
        base.Box({0, 0, 0}, {between + 4, 4, 1});
        strap.Box({0, 0, 0}, {length, 4, 1});
        base.Bore("bolt", Repeat({{2, 2, 1}}, 2, between * kRight), kUp, .3, 1);
        strap.Bore("bolt", Repeat({{2, 2, 0}}, 2, between * kRight), kDown, .3, 1);
        device.Put(base, {{0, 0, 0}});
        // A shift by the distance of the holes lays one hole of the strap over the wrong one of
        // the base. With between = 4 and a length of 40 the spread is 7.6, so the nearest hole is
        // not always the right one.
        device.Put(strap, {{0, 0, 1}, {size.About(std::min(length / 4, 1.9 * between)), size.About(1), size(0, 4)}});
    });

    // Two that cross at a pin, and a strut that holds them apart.
    add("Levers", [](AssemblyPlan& device, Sizes& size) {
        // The strut spans the chord between the two holes, which are equally far from the pin.
        // With hole = 10 and an angle of 60 degrees its length is 2 * 10 * sin(30) = 10.
        const double reach = size(10, 30), thick = size(.5, 1.5), angle = size(45, 70), hole = size(4, reach - 2),
                     length = 2 * hole * std::sin(ToRadians(angle / 2));
        Part lower("lower"), upper("upper"), strut("strut");
        for (Part* lever : {&lower, &upper}) {
            lever->Box({-reach, -1.5, 0}, {reach, 1.5, thick})
                .Bore(lever->GetName(), {{hole, 0, thick}}, kUp, .4, thick);
            lever->Holes({{0, 0, thick}}, kUp, .4, thick);
        }
        lower.Rims("pin", {{0, 0, thick}}, kUp, .4);
        upper.Rims("pin", {{0, 0, 0}}, kDown, .4);
        // The strut lies on the upper lever, at twice the thickness. Its foot fills the gap of one
        // thickness down to the lower lever, which is why its two interfaces are at different
        // heights.
        strut.Box({-.8, -.8, 0}, {length + .8, .8, thick}).Box({-.6, -.6, -thick}, {.6, .6, 0}); // with a foot
        strut.Bore("lower", {{0, 0, -thick}}, kDown, .4, 2 * thick).Bore("upper", {{length, 0, 0}}, kDown, .4, thick);

        device.Put(lower, {{0, 0, 0}});
        device.Put(upper, {.at = {0, 0, thick},
                           .off = {size.About(3), size.About(3), size(0, 4)},
                           .turned = angle,
                           .putTurned = angle * size(.85, 1.15)});
        // From the hole in the lower lever the chord runs at 90 degrees plus half the angle: for
        // 60 degrees from (10, 0) to (5, 8.66), which is a direction of 120.
        device.Put(strut, {.at = {hole, 0, 2 * thick},
                           .off = {size.About(3), size.About(3), size(0, 4)},
                           .turned = 90 + angle / 2,
                           .putTurned = 90 + angle / 2 + size.About(15)});
    });
    return families;
}

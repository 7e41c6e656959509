// The lands between the slots of a plate have colours, stripes, points and notes. Then its values change in any order,
// so that slots don't reach through for a while, or pass each other: each land keeps what it has, whichever way led
// there.
//
// A fault names a file with the steps, which ./run plays. With RANDOM_SEEDS="100 50" it takes 50 other plates, from the
// 100th on.
#include "Bench.h"
#include "RandomRun.h"
#include "Sizes.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

#include <fmt/format.h>
#include <span>

namespace {
using Steps = std::vector<std::string>;
using Values = std::vector<double>; // of the parameters d0, d1...

// Keeps what the plate should be beside the steps that it plays. m_values has d0 to d2 for the
// plate, then place, width and depth of each slot in the order of cutting; m_lands goes from left
// to right as m_slots does, with one land more than slots. A step that changes a parameter without
// Type or Cut leaves m_values behind.
class MarkedPlate
{
public:
    MarkedPlate(Bench& bench, uint32_t seed)
        : m_bench(bench), m_size(seed), m_file(MakeEmptyFolder("marks", seed) / "steps")
    {
        Play({"part", "size 20 20", "box 0 0 0  20 6 2"});
        // Cut in shuffled order, so that the numbers of the parameters needn't follow the places.
        std::vector<double> places{4, 9, 14};
        m_size.Shuffle(places);
        for (const double place : places)
            Cut(place);
        Play({"size 400 200", "view top"});
        Mark();
        Play({"size 20 20"}); // drawing would take most of the time
        ExpectMarks();
    }

    // When others were typed meanwhile, it is as without them.
    void ChangeValues()
    {
        Values wanted = MakeUpValues();
        while (!HasAllLands(wanted))
            wanted = MakeUpValues();
        const Values before = m_values;
        const size_t count = Type(MakeUpDetour()) + Type(wanted);
        ExpectMarks();
        const std::string found = Print();
        // Type made one step per changed value, and as many undos lead back. They go round Type,
        // so m_values is put back by hand; otherwise the next Type would compare with the wrong
        // values and leave steps out.
        Play(Steps(count, "undo"));
        m_values = before;
        Type(wanted);
        ExpectSame(Print(), found, "Typed at once");
    }

    void GoAndComeBack()
    {
        const Values before = m_values;
        const std::string shown = Print();
        Type(MakeUpDetour());
        Type(before);
        ExpectSame(Print(), shown, "With the old values");
    }

    void CutOnceMore()
    {
        // Lies right of the slots at 4, 9 and 14, so it splits the last land and the copy belongs
        // at the end. That holds while the values are those the plate was drawn with, as
        // GoAndComeBack leaves them.
        Cut(18);
        m_lands.push_back(m_lands.back()); // both halves have what the whole one had
    }

private:
    struct Slot
    {
        double place;
        size_t value; // the number of its first one: its place, then its width and depth
    };
    struct Land
    {
        std::string colour;
        bool isStriped;
    };
    static constexpr double kReach = 8; // of the slots, from the front edge on
    // The points are made when there are three slots. A later slot on the right must not move
    // them, so their places are worked out from the first three: 17.3 between 14.6 and 20, with or
    // without the slot at 18.
    static constexpr size_t kSlotsBeforePoints = 3;

    void Cut(double place)
    {
        const auto line = [](double x, double y, double toX, double toY) {
            return fmt::format("line {} {} {} {}", x, y, toX, toY);
        };
        const double end = place + 0.6;
        Play({fmt::format("sketch at {} 1 2", place), "point 0 0", line(place, -1, end, -1), line(end, -1, end, kReach),
              line(end, kReach, place, kReach), line(place, kReach, place, -1), "constrain fixed Point1",
              "constrain horizontal Line4", "constrain vertical Line6", "constrain horizontal Line8",
              "constrain vertical Line9", fmt::format("dimension distance Point1 and Line9 at 1 -2 {} cm", place),
              fmt::format("dimension distance Line9 and Line6 at {} -3 0.6 cm", place), "extrude cut 1 cm",
              "end sketch"});
        // The size of m_values is the number of the next parameter, so this has to come before the
        // insert. The insert keeps the order in which the script makes the two dimensions and the
        // extrusion's length.
        m_slots.push_back({place, m_values.size()});
        std::ranges::sort(m_slots, {}, &Slot::place);
        m_values.insert(m_values.end(), {place, 0.6, 1});
    }

    void Mark()
    {
        const std::vector<double> middles = FindMiddles(m_slots.size());
        const size_t striped = size_t(m_size.Count(0, int(middles.size()) - 1));
        for (size_t i = 0; i < middles.size(); ++i) {
            const double middle = middles[i];
            // A land that stays Default isn't painted but is remembered too, so colour that
            // spreads to it is noticed.
            const Land& land = m_lands.emplace_back(m_size.OneOf({"Default", "Red", "Blue"}), i == striped);
            if (land.colour != "Default")
                Play({"paint face " + FindFace(middle) + " " + land.colour});
            if (land.isStriped)
                Play({fmt::format("analyze zebra face {} 1 2", middle)});
            Play({"command ID_CG_POINT_ON_POINT", fmt::format("click at {} 6 2", middle), "key Esc"});
            Play({fmt::format("annotate text Note{} {} 3 2 at 9 -3 5", i, middle + 0.5)});
        }
    }

    void ExpectMarks()
    {
        const std::string colours = m_bench.Print("appearances");
        const std::vector<double> middles = FindMiddles(m_slots.size());
        for (size_t i = 0; i < middles.size(); ++i) {
            if (colours.find("face " + FindFace(middles[i]) + " \"" + m_lands[i].colour + '"') == std::string::npos)
                throw Fault(fmt::format("The land at {} isn't {}", middles[i], m_lands[i].colour));
            const std::string seen = m_bench.Show({fmt::format("probe {} 1 {}", middles[i], m_values[2])});
            if (seen.starts_with("stripes") != m_lands[i].isStriped)
                throw Fault(fmt::format("The land at {} shows {}", middles[i], seen));
        }
        const std::vector<double> pointed = FindMiddles(kSlotsBeforePoints);
        std::istringstream model(m_bench.Print("model"));
        // Lines about other things stop at the && and don't move wanted on, so the points are
        // matched with the middles in the order the model prints them.
        auto wanted = pointed.begin();
        for (std::string line; std::getline(model, line);)
            if (line.starts_with("point \"Work Point") &&
                std::abs(std::stod(line.substr(line.find(" at ") + 4)) - *wanted++) > 1e-3)
                throw Fault("There is a " + line);
    }

    std::string FindFace(double x) const
    {
        const PkGePoint3d point(x, 1, m_values[2]);
        const TQuDatabase& database = m_bench.GetApplication().GetActiveDocument()->GetTQuDb();
        for (const VYxBODY& body : KYxPart::Of(database)->GetSolidModelerBodies())
            for (const VYxFACE& face : vyx::get_all_faces(body))
                if (vyx::is_point_on_face(point, face))
                    return face.GetId().text;
        throw Fault(fmt::format("There is no land at {}", x));
    }

    // From one slot to the next.
    std::vector<std::pair<double, double>> FindLands(const Values& values, size_t countOfSlots) const
    {
        // Starts with the whole plate; each slot ends the last land and begins the next. Plate 20
        // with slots of 0.6 at 4 and 9 gives 0 to 4, 4.6 to 9, and 9.6 to 20. Where slots passed
        // each other, an end comes before its start, which HasAllLands turns down.
        std::vector<std::pair<double, double>> lands{{0, values[0]}};
        for (const Slot& slot : std::span(m_slots).first(countOfSlots)) {
            const double start = values[slot.value];
            lands.back().second = start;
            lands.emplace_back(start + values[slot.value + 1], values[0]);
        }
        return lands;
    }

    std::vector<double> FindMiddles(size_t countOfSlots) const
    {
        std::vector<double> middles;
        for (const auto& [start, end] : FindLands(m_values, countOfSlots))
            middles.push_back((start + end) / 2);
        return middles;
    }

    bool HasAllLands(const Values& values) const
    {
        constexpr double kLeast = 0.3;
        // The slots must reach past d1, be shallower than the plate is thick, and leave lands
        // wider than 0.3 in their old order.
        return values[1] > 2 && values[1] < kReach - kLeast &&
               std::ranges::all_of(
                   m_slots, [&](const Slot& each) { return values[each.value + 2] < values[2]; }) &&
               std::ranges::all_of(
                   FindLands(values, m_slots.size()),
                   [&](const auto& land) { return land.second - land.first > kLeast; });
    }

    Values MakeUpValues()
    {
        Values values = m_values;
        for (int i = m_size.Count(1, 3); i > 0; --i) {
            double& value = values[size_t(m_size.Count(0, int(values.size()) - 1))];
            value = std::round(value * m_size.OneOf({0.4, 0.6, 0.8, 0.9, 1.1, 1.25, 1.5, 2.0}) * 100) / 100;
        }
        return values;
    }

    // The plate gets shorter or longer, slots don't reach through, or come to another place.
    Values MakeUpDetour()
    {
        // These needn't pass HasAllLands. With d1 above kReach the slots end inside the plate and
        // the lands hang together behind them, and a plate that is too short loses its last slots.
        Values values = m_values;
        values[0] = m_size(8, 30);
        values[1] = m_size(4, 12);
        for (const Slot& each : m_slots)
            if (!m_size.OneIn(4))
                values[each.value] = m_size(1, 18);
        return values;
    }

    size_t Type(const Values& values) // in any order
    {
        // Values that stay as they are make no step, so the number returned is the number of undos
        // that take it back.
        Steps steps;
        for (size_t i = 0; i < values.size(); ++i)
            if (values[i] != m_values[i])
                steps.push_back(fmt::format("text QVxEditParameter d{} \"{} cm\"", i, values[i]));
        m_size.Shuffle(steps);
        Play(steps);
        m_values = values;
        return steps.size();
    }

    std::string Print() { return m_bench.Print("appearances") + m_bench.Print("annotations") + m_bench.Print("model"); }

    void Play(const Steps& steps)
    {
        // Written and flushed before anything is played, so that the file also has the step at
        // which the bench fails.
        for (const std::string& step : steps)
            m_file << step << std::endl;
        m_bench.Play(steps);
    }

    Bench& m_bench;
    Sizes m_size;
    std::ofstream m_file;
    Values m_values{20, 6, 2};
    std::vector<Slot> m_slots; // from left to right, as the lands
    std::vector<Land> m_lands;
};
} // namespace

TEST(Marks, StayOnTheirLands)
{
    Bench bench;
    RunSeeds("marks", 3, [&bench](uint32_t seed) {
        MarkedPlate plate(bench, seed);
        for (size_t i = 0; i < 3; ++i)
            plate.GoAndComeBack();
        plate.CutOnceMore();
        plate.ChangeValues();
    });
}

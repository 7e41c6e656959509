/*
 * Checks how sets of selected faces are counted, reduced to one body and freed of duplicates.
 * Faces are written as short names: Faces() turns a text such as "A0B1" into a selection set and
 * Names() turns a set back into text, so the cases can be read as plain strings. The last test
 * needs no scene and uses a selection of its own whose equality can be changed.
 */
#include "Util/UIUtil.h"

#include "PartScene.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Vy-Qoj/Topology.h"

namespace {

class FaceSelections : public PartScene
{
protected:
    FaceSelections()
    {
        // Two separate bodies, A and B in the order they are added, with six faces each.
        AddBox({0, 0, 0}, 1, 1, 1);
        AddBox({5, 0, 0}, 1, 1, 1);
    }

    // "A0" is the first face of the first body.
    SmartPtr<ZOxSelectionSet> Faces(std::string_view names)
    {
        const auto set = MakeCounted<ZOxSelectionSet>();
        // Takes two characters at a time: 'B' and '1' give body 1 and face 1. Writing i + 1 on the
        // left avoids size() - 1, which would wrap around for an empty text.
        for (size_t i = 0; i + 1 < names.size(); i += 2) {
            const TQuRef<QIxBodyNode> shown = node->GetBodyNode(part->GetBodies().at(names[i] - 'A'));
            const VYxFACE face = vyx::get_all_faces(shown->GetModelerBody()).at(names[i + 1] - '0');
            set->Add(MakeCounted<QIxFaceSelection>(shown, face, VOxScenePath(), PkGePoint3d()));
        }
        return set;
    }
    // Tries the twelve possible names on each selection by asking a newly made set whether it
    // contains an equal one. The result keeps the order of the set.
    std::string Names(const SmartPtr<ZOxSelectionSet>& set)
    {
        std::string names;
        for (const SmartPtr<ZOxSelection>& selection : set->GetSelections())
            for (const char body : {'A', 'B'})
                for (char face = '0'; face < '6'; ++face)
                    if (const std::string name{body, face}; Faces(name)->Contains(selection))
                        names += name;
        return names;
    }
};

TEST_F(FaceSelections, TellWhichBodyIsSelectedMost)
{
    const auto most = [this](std::string_view names) {
        return QVxUIUtil::GetMostSelectedBody(Faces(names)->GetSelections());
    };
    const TQuRef<KYxBody> a = part->GetBodies().at(0), b = part->GetBodies().at(1);
    // Two faces on each body: a tie goes to A.
    EXPECT_EQ(most("A0B0A1B1"), a) << "the first one met";
    EXPECT_EQ(most("A0B0B1"), b);
    EXPECT_FALSE(most(""));
    // A null entry in the list is passed over.
    EXPECT_FALSE(QVxUIUtil::GetMostSelectedBody({nullptr}));
}

TEST_F(FaceSelections, StayOnOneBody)
{
    // The difference is what just one of the two sets has. A single face there decides which body
    // stays: for "A0B0B1" after "A0B0" it is B1, so A0 goes. Without a difference the body with
    // most faces stays. Two faces in the difference leave the set as it is, even across both
    // bodies.
    const struct
    {
        std::string_view selected, other, kept, difference;
    } cases[] = {
        {"A0B0", "", "A0B0", "A0B0"},     {"A0B0B1", "A0B0", "B0B1", "B1"}, // picked last
        {"A0B0", "A0B0B1", "B0", "B1"},                                     // given up last
        {"A0B0B1", "A0B0B1", "B0B1", ""},                                   // nothing has changed
        {"A0", "B0", "A0", "A0B0"},       {"", "B0", "", "B0"},
    };
    for (const auto& [selected, other, kept, difference] : cases) {
        // The call changes this set in place and returns the difference, so both are checked.
        const SmartPtr<ZOxSelectionSet> set = Faces(selected);
        EXPECT_EQ(Names(QVxUIUtil::RemoveOffendingBodySelections(set, Faces(other))), difference) << selected;
        EXPECT_EQ(Names(set), kept) << selected;
    }
}

// Is equal to others with the same number.
class Numbered : public ZOxSelection
{
public:
    explicit Numbered(int number) : number(number) {}
    std::wstring GetTypeName() const override { return L"Number"; }
    int32_t GetSelectionType() const override { return 1; }
    bool IsEqual(const SmartPtr<ZOxSelection>& other) const override
    {
        // The cast gives null for another type as well as for a null pointer, and neither is
        // equal.
        const auto* numbered = dynamic_cast<const Numbered*>(other.get());
        return numbered && numbered->number == number;
    }

    // Not const, so a test can make two selections equal after they were added.
    int number;
};

TEST(SelectionSets, LoseDuplicates)
{
    const auto set = MakeCounted<ZOxSelectionSet>();
    const auto first = MakeCounted<Numbered>(1), second = MakeCounted<Numbered>(2), third = MakeCounted<Numbered>(3);
    for (const auto& selection : {first, second, third})
        set->Add(selection);
    // Changed only now, when the set already holds all three. The first of two equal ones has to
    // stay.
    third->number = 1; // has become the same thing
    QVxUIUtil::RemoveDuplicates(set);
    EXPECT_THAT(set->GetSelections(), testing::ElementsAre(first, second));
}

} // namespace

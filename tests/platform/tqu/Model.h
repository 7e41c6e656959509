// A small model for the tests of the object database: plates with holes.
#pragma once

#include "tqu/Database.h"
#include "tqu/TxnMgr.h"
#include "tqu/ValueImpl.h"

class Hole : public TQuIDed
{
    TQU_META(Hole)

public:
    explicit Hole(double diameter = 1.0) { this->diameter = diameter; }

    TQuValue<double> diameter{this, 0.0, "diameter"};
};

struct Slot
{
    double width = 1, depth = 2;
    bool operator==(const Slot&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, Slot& slot)
{
    archive(slot.width, slot.depth);
}

class Plate : public TQuIDed
{
    TQU_META(Plate)

public:
    TQuValue<int> width{this, 1, "width"};
    TQuValue<std::wstring> name{this, L"", "name"};
    TQuVector<TQuRef<Hole>> holes{this, "holes"};
    TQuOrderedMap<int, std::wstring> notes{this, "notes"};
    TQuValue<TQuRef<Plate>> next{this, nullptr, "next"};
    TQuValue<std::vector<Slot>> slots{this, {}, "slots"};
    TQuValue<int> end{this, 0, "end"}; // words that mean something in a file
    TQuValue<int> object{this, 0, "object"};

    std::vector<TQuRef<Hole>> followed; // the holes, kept up from what the object is told about them

protected:
    void OnEntriesReplaced(const TQuMember& vector, size_t index, size_t removed, size_t added) override
    {
        EXPECT_EQ(&vector, &holes);
        const auto first = followed.erase(followed.begin() + index, followed.begin() + index + removed);
        followed.insert(first, holes.begin() + index, holes.begin() + index + added);
        EXPECT_EQ(followed, holes.Get());
    }
};

// Belongs to a plate for good.
class Label : public TQuIDed
{
    TQU_META(Label)

public:
    TQuValue<TQuRef<Plate>> plate{this, {}, "plate"};

protected:
    bool IsWhole() const override { return bool(plate); }
};

class Settings : public TQuIDed
{
    TQU_META(Settings)

public:
    TQuValue<int> scale{this, 1, "scale"};
};

class Preview : public TQuIDed
{
    TQU_META(Preview)

public:
    TQuValue<int> state{this, 0};
};

// Runs the change as one transaction, which becomes an undo step of the database.
template <class Change> uint32_t Do(TQuDatabase& database, const Change& change)
{
    uint32_t id = kNoTxn;
    EXPECT_TRUE(TQuTxnMgr::StartTxn(&database, L"Change", id).IsOk());
    change();
    EXPECT_TRUE(TQuTxnMgr::CommitTxn(id).IsOk());
    return id;
}

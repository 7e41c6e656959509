// Drags of several annotations at once. Give them to the edit listener of a command, the composite's first: each says
// whether what is selected is its own.
//
// The annotation that the user has grabbed is the last one of a selection set.
#pragma once

#include "Scene/AnnotationDrag/3daManipulatorBase.h"

// Members of one composite. They go together anyway, so only the grabbed one is dragged.
class QVx3daCompositeManipulator : public VOxManipulator
{
public:
    QVx3daCompositeManipulator() : VOxManipulator(VOxSelection::Point, nullptr) {}

    bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d& point) override;
    bool IsExclusiveManipulator() override { return true; }

    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool StartDrag(VOxGraphicsContext* context, const PkGePoint3d& point) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool Drag(VOxGraphicsContext* context, const PkGePoint3d& from, const PkGePoint3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;
    SmartPtr<ZOxChangeRequest> GetRequest() override;
    bool PostRequest(VOxGraphicsContext* context) override;
    uint32_t GetPromptCursor() override;

private:
    VOxManipulator* GetManipulator() const;

    SmartPtr<VOxSelection> m_grabbed; // from the press to the end of the drag
};

// Annotations of the kind of the grabbed one, in planes that are parallel to its own. Where something is grabbed that
// belongs to one annotation alone, such as its anchor or a bend of its leader, only that moves.
class QVx3daSetManipulator : public VOxManipulator
{
public:
    QVx3daSetManipulator() : VOxManipulator(VOxSelection::Point, nullptr) {}

    bool InterestedInSelectionSet(SmartPtr<ZOxSelectionSet> selections, const PkGePoint3d& point) override;
    bool IsExclusiveManipulator() override { return true; }

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override;
    SmartPtr<ZOxChangeRequest> GetRequest() override; // of all members, or null
    uint32_t GetPromptCursor() override;

    // That moves the whole annotation; null for one that can't be moved.
    static std::unique_ptr<QVx3daManipulatorBase> CreateMemberManipulator(QVx3daSelection& selection);

private:
    struct Member
    {
        SmartPtr<QVx3daSelection> selection;
        std::unique_ptr<QVx3daManipulatorBase> made; // null: it is dragged by its own
        VOxManipulator* manipulator;
    };

    std::vector<Member> m_members; // the grabbed one comes first
};

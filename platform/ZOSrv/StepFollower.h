// What is computed after a step of a document: after each change request, in its transaction, and also after a preview.
//
// Whoever keeps something that depends on the model, and doesn't hear of its changes otherwise, registers himself with
// a static object beside it. Other documents follow later, see ZOxDocManager::FollowStep.
#pragma once

#include "JAx/Result.h"
#include "tqu/TxnMgr.h"

#include <functional>
#include <vector>

class ZOxSceneDoc;

class ZOxStepFollower
{
public:
    enum ERank // in which they are called; those of one rank don't need each other
    {
        NotesEdits,    // what the request itself has changed, and nobody else
        ChangesValues, // parameters and settings that go by others
        ComputesModel, // what depends on all that
    };
    enum EPreviews
    {
        InPreviews,
        WithoutPreviews, // nobody would see it, as what it changes goes with the preview
    };

    // Is called when the request has been executed. An error refuses the step.
    using Follow = std::function<JAxResult(ZOxSceneDoc& document, const TQuTxn& step)>;
    // Is called before, for those who have to know how the document was. Empty: nothing follows in this one.
    using Begin = std::function<Follow(const ZOxSceneDoc& document)>;

    ZOxStepFollower(ERank rank, EPreviews previews, Follow follow);
    ZOxStepFollower(ERank rank, EPreviews previews, Begin begin);
    ZOxStepFollower(const ZOxStepFollower&) = delete;
    ZOxStepFollower& operator=(const ZOxStepFollower&) = delete;
    ~ZOxStepFollower();

    // All of them, for one step.
    class Step
    {
    public:
        explicit Step(ZOxSceneDoc& document);
        JAxResult Finish() const; // in its transaction

    private:
        ZOxSceneDoc& m_document;
        std::vector<Follow> m_followers;
    };

private:
    ERank m_rank;
    EPreviews m_previews;
    Begin m_begin;
};

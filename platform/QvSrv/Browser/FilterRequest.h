// Changes which groups of entries the browser of a document leaves out, and whether names tell more. Transcripts know
// the types by their numbers.
#pragma once

#include "ZOSrv/ChangeRequest.h"

class QVxBrowserFilterRequest : public ZOxNoTxnRequest
{
    DECLARE_DYNCREATE(QVxBrowserFilterRequest)

public:
    enum EFilterType : uint32_t
    {
        Warnings = 1,
        Notes = 2,
        WorkFeatures = 4,
        Documents = 8,
        AllWeldBeads = 16, // of these three one holds at a time
        ConsumedWeldBeads = 17,
        UnconsumedWeldBeads = 18,
        CoordinateSystems = 19,
        ExtendedNames = 20, // of all documents
    };

    explicit QVxBrowserFilterRequest(EFilterType type = Warnings);

    static JAxStringResource GetFilter(EFilterType type); // as arrangements know it; empty for extended names

    JAxResult _Execute(ZOxSceneDoc* document) override; // the first time it turns the filter over

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    uint32_t m_type;
    int32_t m_isOn = -1; // afterwards; replay comes to the same whatever was set before
};

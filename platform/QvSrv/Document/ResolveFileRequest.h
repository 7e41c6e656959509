// The change request that finds the lost files of a document.
#pragma once

#include "QvSrv/Document/ReferenceRequests.h"

// Asks the user where the files are that the document doesn't find any more. His answers are in the transcript.
class QVxResolveFileRequest : public QVxReplaceReferenceReq
{
    DECLARE_DYNCREATE(QVxResolveFileRequest)

public:
    QVxResolveFileRequest();

    JAxResult Script(ZOxSceneDoc* document) override;
    JAxResult ValidateInputs(ZOxSceneDoc* document) override;

private:
    JAxResult CheckAsItIs(const ZOxSceneDoc& document, const std::wstring& lost, const std::wstring& file);
    std::wstring Ask(const ZOxSceneDoc& document, const std::wstring& lost, const std::wstring& folder);
};

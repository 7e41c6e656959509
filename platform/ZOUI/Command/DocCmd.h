// Commands of a document: plain ones, and those that run as states.
#pragma once

#include "ZOUI/Command/Command.h"

class ZOxEditContext;
class ZOxSceneDoc;
class ZOxView;

class ZOxDocCmd : public ZOxCommand
{
    DECLARE_DYNAMIC(ZOxDocCmd)
    DECLARE_MESSAGE_MAP()

public:
    ZOxDocCmd(ZOxSceneDoc* document, bool endsOthers) : ZOxCommand(endsOthers), m_document(document) {}

    ZOxSceneDoc* GetDocument() const { return m_document; }
    ZOxSceneDoc* GetActiveDocument() const; // in whose views the document is edited
    SmartPtr<ZOxSelectionSet> GetPreSelectionSet() const;
    ZOxEditContext* GetEditContext() const;
    void UpdateViews(int updateState, ZOxView* except = nullptr, LPARAM hint = 0, CObject* hintObject = nullptr) const;
    ZOxSceneDocUI* GetDocUI() const override;

private:
    ZOxSceneDoc* m_document;
};

class ZOxDocStateCmd : public ZOxDocCmd
{
    DECLARE_DYNAMIC(ZOxDocStateCmd)
    DECLARE_MESSAGE_MAP()

public:
    using ZOxDocCmd::ZOxDocCmd;

    YUxExecutionContext* GetExecutionContext() override;
};

// Opens the drawing of a model: the document with the same name, somewhere in the folders of the model or the project.
// The module that offers the command derives from it and says which models are meant.
#pragma once

#include "ZOUI/Command/DocCmd.h"

#include <string>
#include <vector>

class ZOxMenuContext;
class ZOxSelection;

class QVxOpenRelatedDocCmd : public ZOxDocCmd
{
public:
    explicit QVxOpenRelatedDocCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;

    virtual void OnOpenDrawingUpdateCommand(CCmdUI* ui);
    virtual void OnOpenDrawingCommand() { OnCommand(); }
    virtual int OnExtendContextMenu(ZOxMenuContext*) { return 0; }

protected:
    virtual std::vector<std::wstring> GetFileNames() = 0;    // of the models
    virtual std::wstring ReadDefaultDrawingType() const = 0; // an extension, like all types
    virtual std::wstring FileFilter() const = 0;
    virtual std::wstring InvokingCommandName() const = 0;
    virtual bool HasOtherFileType() const { return false; }
    virtual std::wstring GetOtherFileType(const std::wstring& /*type*/) const { return {}; }

    // --- For other modules
    std::vector<SmartPtr<ZOxSelection>> GetSelections() const; // what the user has selected in the active document

private:
    void SearchAndOpenDrawingDoc(const std::wstring& folder, const std::wstring& name, const std::wstring& type) const;
};

class QVxOpenDrawingCmd : public QVxOpenRelatedDocCmd
{
public:
    using QVxOpenRelatedDocCmd::QVxOpenRelatedDocCmd;

protected:
    std::wstring ReadDefaultDrawingType() const override;
    std::wstring FileFilter() const override;
    std::wstring InvokingCommandName() const override { return L"JUxOpenDrawingCmd"; }
    bool HasOtherFileType() const override { return true; }
    std::wstring GetOtherFileType(const std::wstring& type) const override;
};

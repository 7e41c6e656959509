// What a document tells the styles editor: which classes of styles it has, and how the user edits them. Documents have
// these interfaces in the set of their database.
#pragma once

#include "KU/StylesManager.h"
#include "tqu/Interface.h"

class QVxStylesEditorPluginEntry;

class QOxStylesUISupport : public QOxInterface
{
public:
    virtual void Refresh() {} // somebody is about to ask: styles may have changed
    // The names of their collections. Some are only chosen among, in the document's settings: those come with true.
    virtual std::vector<std::string> GetStyleTypes(bool withSettings) const = 0;
    // With new sheets, which belong to the caller. Null: there is no way to edit such styles here.
    virtual std::unique_ptr<QVxStylesEditorPluginEntry> CreatePluginEntry(const std::string& type) const = 0;
    virtual std::vector<std::string> GetSubCollections(const ZOxStyle& style) const { return {}; } // shown below it
    // The picture of an entry of object defaults; -1: it has none.
    virtual int GetObjectDefaultsImage(const ZOxStyle& style, std::string_view internalName) const { return -1; }
};
constexpr JAxGUID JAxGuidForQOxStylesUISupport = JAxGUID::FromName("QOxStylesUISupport");

// The rules of a document's kind about its styles. Many documents have none.
class QOxStylesDocSupport : public QOxInterface
{
public:
    virtual TQuRef<ZOxStyle> GetActiveSheetMetalRule() const = 0;
    virtual TQuRef<ZOxStyle> GetActiveSheetMetalUnfold() const = 0;
    virtual bool DoesUnfoldFollowRule() const = 0; // activating a rule activates its unfold style
    virtual bool DoesMaterialFollowRule() const = 0;
    virtual bool CanExport(const ZOxStyle& style, std::wstring& reason) const = 0; // otherwise the user reads why
};
constexpr JAxGUID JAxGuidForQOxStylesDocSupport = JAxGUID::FromName("QOxStylesDocSupport");

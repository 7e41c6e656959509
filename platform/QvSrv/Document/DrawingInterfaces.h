// What the module that makes drawings tells about them. Without it texts can show nothing of drawings.
#pragma once

#include "tqu/Interface.h"

#include <string>
#include <vector>

class CWnd;
class QVxPelmEntityNode;
class YAZxRep;
class ZOxSceneDoc;

class QOxDrawUtil : public QOxStaticInterface
{
public:
    enum EProperties : int
    {
        OfDrawing = 3,
        OfSheet = 4,
        OfView = 5,
        OfModelConfiguration = 12,
    };
    struct Property
    {
        int id = 0;
        std::wstring name{};
    };
    struct LocalBOM // the parts list of one drawing
    {
        uint64_t id = 0;          // never 0
        std::wstring component{}; // that it lists; empty when that is missing
    };
    struct PartsListColumn
    {
        std::wstring title{};
        std::wstring set{}, name{}, key{}; // which say what it shows
    };

    virtual std::vector<Property> GetProperties(EProperties properties) const = 0;
    virtual std::vector<LocalBOM> GetLocalBOMs(const ZOxSceneDoc& drawing) const = 0;
    virtual std::vector<PartsListColumn> GetDefaultPartlistProperties() const = 0;
    virtual bool IsVisibleRow(uint64_t localBOM, const std::wstring& row) const = 0;
    virtual YAZxRep* GetReferencedModel(const ZOxSceneDoc& drawing) const = 0; // null when it shows none
};
constexpr JAxGUID JAxGuidForQOxDrawUtil = JAxGUID::FromName("QOxDrawUtil");

class QOxDrawingUIUtil : public QOxStaticInterface
{
public:
    virtual void SetSelector(QVxPelmEntityNode& node) = 0; // makes what a drawing document shows pickable
    // The user chooses a row of a parts list. Empty when he chose none.
    virtual std::wstring PickRow(uint64_t localBOM, const std::wstring& row, CWnd& parent) = 0;

    virtual bool IsDrawing(const ZOxSceneDoc& document) const = 0;   // whose objects the module repairs itself
    virtual bool IsPatient(const TQuRef<TQuIDed>& object) const = 0; // that the user can have repaired in a drawing
};
constexpr JAxGUID JAxGuidForQOxDrawingUIUtil = JAxGUID::FromName("QOxDrawingUIUtil");

// These a drawing's own document has.
class QOxDrawingOptions : public QOxInterface
{
public:
    virtual std::wstring GetPropertySourceFile() const = 0; // whose properties texts can show, too; may be empty
};
constexpr JAxGUID JAxGuidForQOxDrawingOptions = JAxGUID::FromName("QOxDrawingOptions");

class QOxDrawOpen : public QOxInterface
{
public:
    virtual bool IsOpening() const = 0; // its module is still busy with the file
};
constexpr JAxGUID JAxGuidForQOxDrawOpen = JAxGUID::FromName("QOxDrawOpen");

class QOxSketch : public QOxInterface
{
public:
    virtual bool CanAskForTexts() const = 0; // of whoever places what is drawn now
};
constexpr JAxGUID JAxGuidForQOxSketch = JAxGUID::FromName("QOxSketch");

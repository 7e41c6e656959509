// What other modules let the tools of this library do for them.
#pragma once

#include "Windows/Drawing/Gdi.h"
#include "Windows/SmartPtr.h"
#include "pkge232/Geometry3d.h"
#include "tqu/Interface.h"

#include <memory>
#include <span>

class CWnd;
class QVxOriginInferenceEngine;
class QVxSelectorState;
class VOxSelection;
class ZOxSceneDoc;
class ZOxSelection;

class QOxMigrateStyles : public QOxStaticInterface
{
public:
    // The user takes older styles over into a material library, whose path comes back. False when that failed; when he
    // changes his mind, the path stays.
    virtual bool MigrateStyles(CWnd* parent, std::wstring& library) = 0;
};
constexpr JAxGUID JAxGuidForQOxMigrateStyles = JAxGUID::FromName("QOxMigrateStyles");

// Makes the engine that infers the origins of tweaks, and sets it up. Other engines are left alone.
class QOxOriginInterface : public QOxStaticInterface
{
public:
    static constexpr int kTweaks = 1;

    virtual void SetEngineKind(int kind) = 0;
    virtual void SetOption(bool on) = 0;
    virtual bool GetOption() const = 0;
    // Null unless the kind is that of tweaks.
    virtual std::unique_ptr<QVxOriginInferenceEngine> CreateInferenceEngine(QVxSelectorState* owner) const = 0;

    virtual void SetAcceptTriadSelections(QVxOriginInferenceEngine* engine, bool accept) const = 0;
    virtual bool AcceptsTriadSelections(const QVxOriginInferenceEngine* engine) const = 0;
    virtual void EnableTweakInference(QVxOriginInferenceEngine* engine) const = 0;
    virtual void EnableFaceAndEdgeInference(QVxOriginInferenceEngine* engine) const = 0;
    virtual void EnableSelectionFallback(QVxOriginInferenceEngine* engine) const = 0;
    virtual void UseSnapPointMode(QVxOriginInferenceEngine* engine) const = 0;
    virtual void UseAxisPointMode(QVxOriginInferenceEngine* engine, const PkGePoint3d& reference) const = 0;
    virtual void UseKeepGeometryMode(QVxOriginInferenceEngine* engine) const = 0;
    virtual void UseGeometryOnlyMode(QVxOriginInferenceEngine* engine) const = 0;
    virtual void UpdateSelectionDisplay(const QVxOriginInferenceEngine* engine, const SmartPtr<ZOxSelection>& selection,
                                        bool isSelected) const = 0;

    // The snap point that the view shows nearest to the point, with the distance in pixels; negative without one.
    virtual int Snap(const PkGePoint3d& point, std::span<const PkGePoint3d> snapPoints, const VOxSelection& selection,
                     double& distance) const = 0;
};
constexpr JAxGUID JAxGuidForQOxOriginInterface = JAxGUID::FromName("QOxOriginInterface");

// For the spell checker while it works; without an engine nothing happens.
class QOxSpellCheckUtil : public QOxStaticInterface
{
public:
    virtual void SetCustomDictionary(const std::wstring& path) const = 0;
    virtual void SetOptions(uint32_t options) const = 0; // what it ignores: the bits of QVxSpellCheckEngine
    virtual void UpdateCustomDictionary() const = 0;
};
constexpr JAxGUID JAxGuidForQOxSpellCheckUtil = JAxGUID::FromName("QOxSpellCheckUtil");

// Environments that light views, by the names that users read.
class QOxStudioUtilEx : public QOxStaticInterface
{
public:
    enum EMessage : int
    {
        CustomizeCaption = 1,
        StylesCaption = 2,
        EnvironmentIsUsed = 3, // with its name
        DeleteQuestion = 4,
        CannotDelete = 5, // with its name
        NothingSelected = 6,
    };

    virtual void GetIBLSourceNames(std::vector<std::wstring>& names) const = 0;
    virtual bool RemoveIBLs(const std::vector<std::wstring>& names) const = 0; // false when one couldn't be deleted
    virtual void GetLightingStylesUsingIBL(const ZOxSceneDoc* document, const std::wstring& name,
                                           std::vector<std::wstring>& styles) const = 0;
    // The user makes a new one. False when he changes his mind. The picture is wanted unless it is null.
    virtual bool CustomizeIBL(std::wstring& id, std::wstring& name, HBITMAP* thumbnail) const = 0;
    virtual void GetStudioMessage(std::wstring& text, int message, const std::wstring& argument) const = 0;
};
constexpr JAxGUID JAxGuidForQOxStudioUtilEx = JAxGUID::FromName("QOxStudioUtilEx");

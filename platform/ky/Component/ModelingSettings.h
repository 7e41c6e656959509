// How a document is modeled: the steps to which drags in the scene snap, the names of new bodies, how lines of sketches
// are drawn. Every document with a model has them.
#pragma once

#include "KU/StyleFields.h"
#include "WyKernel/Object.h"
#include "tqu/Interface.h"

// What new coordinate systems are like, and at which of their planes Look At looks.
struct UCSSettings
{
    enum EPlane : int32_t
    {
        XY = 0,
        XZ = 1,
        YZ = 2,
    };

    std::wstring prefix = L"UCS"; // of their names
    int32_t defaultPlane = XY;
    bool showsTriad = true, showsPoint = true;
    bool showsPlaneXY = true, showsPlaneXZ = true, showsPlaneYZ = true;
    bool showsAxisX = true, showsAxisY = true, showsAxisZ = true;

    bool operator==(const UCSSettings&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, UCSSettings& settings)
    {
        fields(L"UCSPrefix", settings.prefix);
        fields(L"UCSPlane", settings.defaultPlane);
        fields(L"UCSTriad", settings.showsTriad);
        fields(L"UCSPoint", settings.showsPoint);
        fields(L"UCSPlaneXY", settings.showsPlaneXY);
        fields(L"UCSPlaneXZ", settings.showsPlaneXZ);
        fields(L"UCSPlaneYZ", settings.showsPlaneYZ);
        fields(L"UCSAxisX", settings.showsAxisX);
        fields(L"UCSAxisY", settings.showsAxisY);
        fields(L"UCSAxisZ", settings.showsAxisZ);
    }
};

// How the files are named and where they go when the bodies of a part become components of an assembly.
struct MakeComponentsOptions
{
    enum ELocation : int32_t
    {
        GivenFolder = 0,
        FolderOfDocument = 1,
        Workspace = 2,
        NewFolder = 3, // beside the document, with its name
    };

    struct Files
    {
        std::wstring prefix{}, suffix{};
        int32_t whenTaken = 0; // a file has the name already: 0 adds a number to it, 1 asks
        int32_t location = FolderOfDocument;
        std::wstring folder{};       // that the user has given
        int32_t structure = 0;       // in bills of materials
        std::wstring fileTemplate{}; // below the folder of templates; empty: the usual one

        bool operator==(const Files&) const = default;
    };

    Files parts{}, assembly{};
    std::wstring sheetMetalTemplate{}; // of parts that are sheet metal
    int32_t parameters = 0;            // which ones the parts get: 0 those that they use, 1 all, 2 none
    bool takesWorkFeatures = false, takesSketches = false;
    bool areLinked = true; // the parts follow the document
    bool opensAssembly = true;

    bool operator==(const MakeComponentsOptions&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, MakeComponentsOptions& options)
    {
        const auto add = [&fields](Files& files, const std::array<const wchar_t*, 7>& names) {
            fields(names[0], files.prefix);
            fields(names[1], files.suffix);
            fields(names[2], files.whenTaken);
            fields(names[3], files.location);
            fields(names[4], files.folder);
            fields(names[5], files.structure);
            fields(names[6], files.fileTemplate);
        };
        add(options.parts, {L"PartPrefix", L"PartSuffix", L"PartNameTaken", L"PartLocation", L"PartFolder",
                            L"PartStructure", L"PartTemplate"});
        add(options.assembly, {L"AssemblyPrefix", L"AssemblySuffix", L"AssemblyNameTaken", L"AssemblyLocation",
                               L"AssemblyFolder", L"AssemblyStructure", L"AssemblyTemplate"});
        fields(L"SheetMetalTemplate", options.sheetMetalTemplate);
        fields(L"PartParameters", options.parameters);
        fields(L"PartWorkFeatures", options.takesWorkFeatures);
        fields(L"PartSketches", options.takesSketches);
        fields(L"PartsLinked", options.areLinked);
        fields(L"OpenAssembly", options.opensAssembly);
    }
};

// What the user chooses for modeling as a whole. Lengths are expressions with their units; an empty one is none.
struct KYxModelingOptions
{
    enum EContact : int32_t // which components of an assembly push each other when they are dragged
    {
        NoContact = 0,
        ContactSet = 1,
        AllContact = 2,
    };

    bool isAdaptive = false;       // follows what it is assembled to
    bool isHistoryCompact = false; // only the last state of bodies is kept
    bool validatesFeatures = false;
    bool isSectionable = true;
    bool checksModel = false; // by itself
    int32_t holeDiameter = 0; // which diameter tapped holes are modeled with
    std::wstring solidName = L"Solid";
    std::wstring surfaceName = L"Surface";
    std::wstring viewWidth{}, viewHeight{}; // of what a new view shows
    int32_t contact = ContactSet;
    int32_t surfaceComplexity = 0;
    bool showsConstraintStatus = false; // in the browser
    UCSSettings newSystems{};
    MakeComponentsOptions makeComponents{};

    bool operator==(const KYxModelingOptions&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, KYxModelingOptions& options)
    {
        fields(L"Adaptive", options.isAdaptive);
        fields(L"CompactHistory", options.isHistoryCompact);
        fields(L"Validation", options.validatesFeatures);
        fields(L"Sectionable", options.isSectionable);
        fields(L"Check", options.checksModel);
        fields(L"HoleDiameter", options.holeDiameter);
        fields(L"SolidName", options.solidName);
        fields(L"SurfaceName", options.surfaceName);
        fields(L"ViewWidth", options.viewWidth);
        fields(L"ViewHeight", options.viewHeight);
        fields(L"Contact", options.contact);
        fields(L"SurfaceComplexity", options.surfaceComplexity);
        fields(L"ConstraintStatus", options.showsConstraintStatus);
        KUxStyleFields(fields, options.newSystems);
        KUxStyleFields(fields, options.makeComponents);
    }
};

struct KYxSketchOptions
{
    std::wstring snapX{}, snapY{}; // expressions with their units; an empty one is KYxModelingSettings::GetUsualSnap
    std::wstring bendRadius = L"1 mm"; // likewise, but never empty
    int32_t snapsPerLine = 1;          // of the grid, see QVxSketchGrid
    int32_t linesPerMajor = 10;

    bool operator==(const KYxSketchOptions&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, KYxSketchOptions& options)
    {
        fields(L"SnapX", options.snapX);
        fields(L"SnapY", options.snapY);
        fields(L"BendRadius", options.bendRadius);
        fields(L"Snaps", options.snapsPerLine);
        fields(L"Lines", options.linesPerMajor);
    }
};

// With which width the lines of sketches are drawn that have a weight.
struct KYxLineWeightDisplay
{
    bool isShown = true;
    bool isAsDrawn = true; // otherwise by ranges
    // A width in pixels, the greatest weight in centimetres that has it, the next width, and so on. The last one has no
    // bound.
    std::vector<double> ranges{1, 0.04, 2, 0.08, 3, 0.12, 4};

    std::optional<float> GetWidth(double weight) const; // in pixels; none: as a line without a weight

    bool operator==(const KYxLineWeightDisplay&) const = default;
    template <class Fields> friend void KUxStyleFields(Fields& fields, KYxLineWeightDisplay& display)
    {
        fields(L"ShowWeights", display.isShown);
        fields(L"AsDrawn", display.isAsDrawn);
        fields(L"Ranges", display.ranges);
    }
};

class KYxModelingSettings : public TQuIDed
{
    TQU_META(KYxModelingSettings)

public:
    KYxModelingSettings();

    static TQuRef<KYxModelingSettings> Of(const TQuDatabase& database); // empty when the document has none

    // Expressions; an empty one leaves the step to whoever asks.
    std::wstring Get3dSnapDist() const { return m_snapDistance; }
    void Set3dSnapDist(const std::wstring& distance) { m_snapDistance = distance; }
    std::wstring Get3dSnapAngle() const { return m_snapAngle; }
    void Set3dSnapAngle(const std::wstring& angle) { m_snapAngle = angle; }

    // What such an expression comes to now, in the document's units; 0 for an empty or a wrong one.
    double GetLength(const std::wstring& expression) const { return Evaluate(expression, false); }
    double GetAngle(const std::wstring& expression) const { return Evaluate(expression, true); }

    static std::wstring GetUsualSnap(const TQuDatabase& database);  // an even step in the document's unit
    static UCSSettings GetUCSSettings(const TQuDatabase& database); // also when the document has none of its own

    const KYxModelingOptions& GetOptions() const { return m_options; }
    void SetOptions(const KYxModelingOptions& options) { m_options = options; }
    const KYxSketchOptions& GetSketchOptions() const { return m_sketchOptions; }
    void SetSketchOptions(const KYxSketchOptions& options) { m_sketchOptions = options; }
    const KYxLineWeightDisplay& GetLineWeights() const { return m_lineWeights; }
    void SetLineWeights(const KYxLineWeightDisplay& display) { m_lineWeights = display; }

protected:
    void OnMemberChanged() override; // who shows sketches hears of other line weights

private:
    double Evaluate(const std::wstring& expression, bool isAngle) const;

    TQuValue<std::wstring> m_snapDistance{this, {}, "snapDistance"};
    TQuValue<std::wstring> m_snapAngle{this, {}, "snapAngle"};
    TQuValue<KYxModelingOptions> m_options{this, {}, "options"};
    TQuValue<KYxSketchOptions> m_sketchOptions{this, {}, "sketchOptions"};
    TQuValue<KYxLineWeightDisplay> m_lineWeights{this, {}, "lineWeights"};
    KYxLineWeightDisplay m_toldLineWeights;
};

// On the component of a document whose tapped holes are still modeled in an older way.
class KYxLegacyTappedHoleAttribute : public KYxAttribute
{
    TQU_META(KYxLegacyTappedHoleAttribute)

public:
    KYxLegacyTappedHoleAttribute();
};

// What a part tells other modules. Documents without a part don't have it.
class QOxPart : public QOxInterface
{
public:
    virtual bool KeepsFullHistory() const = 0; // of its bodies
};

constexpr JAxGUID JAxGuidForQOxPart = JAxGUID::FromName("QOxPart");

// Gives it to a document for as long as that lives.
class KYxPartInterface : public QOxPart, public TQuInterface
{
public:
    explicit KYxPartInterface(TQuDatabase& database) : TQuInterface(database, JAxGuidForQOxPart), m_database(database)
    {
    }

    bool KeepsFullHistory() const override;

private:
    const TQuDatabase& m_database;
};

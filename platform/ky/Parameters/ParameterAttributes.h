// What hangs on some parameters: what else decides about them, their groups, and how they are exported.
#pragma once

#include "WyKernel/Real.h"
#include "ky/Parameters/ParameterGroupEvent.h"

#include <string>

// A table gives the parameter its values. The user can change the value when the table takes it back.
class KYxTableDrivenAttribute : public KYxAttribute
{
    TQU_META(KYxTableDrivenAttribute)

public:
    explicit KYxTableDrivenAttribute(bool isEditable = false);

    bool IsEditable() const { return m_isEditable; }

private:
    TQuValue<bool> m_isEditable;
};

// The parameter belongs to something that only its own command changes.
class KYxNoDeleteAttribute : public KYxAttribute
{
    TQU_META(KYxNoDeleteAttribute)

public:
    KYxNoDeleteAttribute();
};

// What the user can't do with an object, though nothing in the model is against it.
class KYxUserActionRestrictionsAttr : public KYxAttribute
{
    TQU_META(KYxUserActionRestrictionsAttr)

public:
    enum ERestriction : uint32_t
    {
        Delete = 1,
        MakeWorkFeatures = 2, // of what is drawn in a space sketch, while that is edited
    };

    explicit KYxUserActionRestrictionsAttr(uint32_t restrictions = 0);

    bool IsRestricted(ERestriction action) const { return m_restrictions & action; }

private:
    TQuValue<uint32_t> m_restrictions;
};

// The parameter belongs to the box around a body, which follows the body.
class KYxBoundingVolumeAttribute : public KYxAttribute
{
    TQU_META(KYxBoundingVolumeAttribute)

public:
    KYxBoundingVolumeAttribute();
};

// The parameter belongs to a finish: a coat of paint, say.
class JUxFinishParameterAttribute : public KYxAttribute
{
    TQU_META(JUxFinishParameterAttribute)

public:
    enum EType : int // files hold the numbers
    {
        None = 0,
        Appearance = 1, // which only its command chooses
        Description = 2,
        Thickness = 3,
    };
    friend constexpr EType TQuLast(EType) { return Thickness; }

    explicit JUxFinishParameterAttribute(EType type = None);

    EType GetType() const { return m_type; }

private:
    TQuValue<EType> m_type;
};

namespace KYxDerivedUtil {
bool IsBoundingVolumeParameter(const KYxObject& parameter);
}
namespace JUxFinishUtil {
JUxFinishParameterAttribute::EType GetParameterType(const KYxObject& parameter); // None: it belongs to no finish
}

namespace KYxParamUtil {
// Whether the user may give it another value. The sizes that a member has from its family's table only change there.
JAxResult CheckChange(const KYxScalar& parameter);
// Gives it what the user has typed. Another value is refused when it may not change.
JAxResult ChangeEquation(KYxReal& parameter, const std::wstring& text);

bool IsUsedInOtherPosition(const KYxScalar& parameter); // of the assembly
bool IsProtected(const KYxScalar& parameter);           // never deleted by the user, needed or not
} // namespace KYxParamUtil

// Names the groups that a parameter is in.
class KYxCustomFolderParamAttr : public KYxPartOfGroups<KYxAttribute>
{
    TQU_META(KYxCustomFolderParamAttr)

public:
    KYxCustomFolderParamAttr();

    bool HasFolderName(const std::wstring& name) const { return m_names.Find(name) != m_names.npos; }

    static void SetInFolder(KYxObject& parameter, const std::wstring& name, bool isInFolder);

private:
    TQuVector<std::wstring> m_names{this, "names"};
};

// How the value of an exported parameter is written.
struct KYxExportFormat
{
    enum EType : int // files hold the numbers
    {
        Text = 0,
        Number = 1,
        YesOrNo = 2, // of what is true or false
    };
    friend constexpr EType TQuLast(EType) { return YesOrNo; }

    EType type = Text;
    std::wstring unit{};
    int englishLengthDisplay = 0; // see KYxUnit::EnglishLengthDisplay
    int degreeDisplay = 0;        // 1: degrees, minutes and seconds
    int generalPrecision = 3;
    int fractionalPowerOfTwo = 7;
    int angularPrecision = 2;
    bool withUnit = true;
    bool withLeadingZeros = true;
    bool withTrailingZeros = true;

    bool operator==(const KYxExportFormat&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, KYxExportFormat& format)
{
    archive(format.type, format.unit, format.englishLengthDisplay, format.degreeDisplay, format.generalPrecision,
            format.fractionalPowerOfTwo, format.angularPrecision, format.withUnit, format.withLeadingZeros,
            format.withTrailingZeros);
}

class KYxFormatExportParamAttribute : public KYxAttribute
{
    TQU_META(KYxFormatExportParamAttribute)

public:
    using EType = KYxExportFormat::EType;

    KYxFormatExportParamAttribute();

    const KYxExportFormat& GetFormat() const { return m_format; }
    void SetFormat(const KYxExportFormat& format) { m_format = format; }

private:
    TQuValue<KYxExportFormat> m_format{this, {}, "format"};
};

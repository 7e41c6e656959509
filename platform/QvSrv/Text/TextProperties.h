// Texts that show properties of their document.
#pragma once

#include <string>

class KYxComponentInstance;
class KYxString;
class TQuDatabase;
struct KYxFormattedText;
struct QVxTextParameter;

class QVxTextProperties
{
public:
    // The kinds of text parameters that show one.
    enum EKind : int
    {
        DrawingProperty = 0,
        CustomDrawingProperty = 2,
        ExternalProperty = 9, // of the set with the parameter's name
        ModelProperty = 1000,
        CustomModelProperty = 1002,
    };

    static std::wstring GetValue(const QVxTextParameter& parameter, const TQuDatabase& database); // empty: none

    // Gives the text the values that the properties have now. One that isn't there keeps the last value.
    static void Update(KYxFormattedText& text, const TQuDatabase& database);
    static void Update(KYxString& text, const TQuDatabase& database);
    static void UpdateAll(const TQuDatabase& database); // the texts of the model
    // What a replay reads names components by their numbers, and means those that stand there now. It shows the
    // properties of this document.
    static void FindReplayed(KYxFormattedText& text, const TQuDatabase& database);
    // The component is about to be deleted: what texts tell of its file they take from another place where that stands.
    static void LeaveComponent(const KYxComponentInstance& instance);
    // From now on they go on in the units in which they show values of parameters.
    static void KeepUnits(const TQuDatabase& database);
};

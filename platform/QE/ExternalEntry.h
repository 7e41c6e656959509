// Entries that other modules add to the model browser, and what they are asked about these.
#pragma once

#include "QE/Entry.h"
#include "tqu/Interface.h"

class JAxSelection;
struct QExContext;

class QExExternalEntry : public QExEntry
{
    TQU_META(QExExternalEntry)

public:
    using QExEntry::QExEntry;
};

class QOxXLayerUtil : public QOxStaticInterface
{
public:
    static constexpr uint64_t kBeforeAnyChange = 0x1555555555555555; // of events, see TQuEventMask

    // Whether everybody who hears of these events lets the entry go.
    virtual bool IsDeletable(const TQuRef<QExExternalEntry>& entry, uint64_t events) const = 0;
};
constexpr JAxGUID JAxGuidForQOxXLayerUtil = JAxGUID::FromName("QOxXLayerUtil");

class QOxXLayerUIUtil : public QOxStaticInterface
{
public:
    // A new selection of the entry, or null.
    virtual JAxSelection* MakeSelection(const TQuRef<QExEntry>& entry, const QExContext& context) const = 0;
};
constexpr JAxGUID JAxGuidForQOxXLayerUIUtil = JAxGUID::FromName("QOxXLayerUIUtil");

#include "VOData/Detail.h"

#include "VOData/DebugPreferences.h"

#include <algorithm>
#include <bit>
#include <utility>

namespace {
constexpr size_t kAlwaysComplete = 2000;  // faces, which any machine draws in time
constexpr uint32_t kFirstClass = 123 * 4; // a sixteenth of a pixel: the exponent and two bits more
constexpr int kFractionBits = 21;         // of a float, without the two that tell four classes apart

// Milliseconds that a picture may take. The usual ones leave something for what lies over the scene.
double GetFrameTime()
{
    return 1000 / std::max(VOxDebugPreferences::GetMinFullLODFrameRate(), 1e-3);
}

// Whether a scene of so many faces can take longer at all.
bool MayBeSlow(size_t faceCount)
{
    using Preferences = VOxDebugPreferences;
    return faceCount > kAlwaysComplete || Preferences::GetMinFullLODFrameRate() > Preferences::kUsualFullRate;
}
} // namespace

size_t VOxDetail::GetClass(double pixels)
{
    const uint32_t bits = std::bit_cast<uint32_t>(float(std::max(pixels, 0.0))) >> kFractionBits;
    return std::clamp(bits, kFirstClass, kFirstClass + uint32_t(kClasses) - 1) - kFirstClass;
}

double VOxDetail::GetSize(size_t sizeClass)
{
    return std::bit_cast<float>((kFirstClass + uint32_t(sizeClass)) << kFractionBits);
}

// Things below the limit are drawn as often as their area is a part of that of the limit.
double VOxDetail::FindLimit(double zoom) const
{
    for (size_t limit = 0; limit < kClasses; ++limit) {
        double count = 0;
        for (size_t i = 0; i < kClasses; ++i) {
            const double part = GetSize(i) / GetSize(limit);
            count += m_counts[i] * std::min(part * part, 1.0);
        }
        if (count <= m_most)
            return GetSize(limit) * zoom;
    }
    return GetSize(kClasses - 1) * zoom;
}

void VOxDetail::BeginScene(bool isUrgent, double pixelLength)
{
    m_start = std::chrono::steady_clock::now();
    m_isDrawing = m_isMeasuring = true;
    m_isThinned = isUrgent && MayBeSlow(m_faceCount) && m_completeTime > GetFrameTime();
    if (m_isThinned) {
        m_limit = FindLimit(m_pixelLength / pixelLength) * VOxDebugPreferences::GetDynamicLODFactor();
        return;
    }
    m_counts = {};
    m_faceCount = 0;
    m_pixelLength = pixelLength;
}

void VOxDetail::OnPictureDone()
{
    if (!std::exchange(m_isMeasuring, false))
        return;
    const double time = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - m_start).count();
    if (m_isThinned)
        m_most = std::max(m_most * std::clamp(GetFrameTime() / time, 0.4, 1.2), 100.0);
    else
        m_completeTime = time;
}

bool VOxDetail::Draws(double pixels, uint64_t number)
{
    if (!m_isDrawing)
        return true;
    if (!m_isThinned) {
        ++m_counts[GetClass(pixels)];
        return true;
    }
    if (pixels >= m_limit)
        return true;
    const double lot = double((number + 1) * 0x9E3779B97F4A7C15u >> 11) * 0x1p-53; // 0 to 1
    const double part = pixels / m_limit;
    return lot < part * part;
}

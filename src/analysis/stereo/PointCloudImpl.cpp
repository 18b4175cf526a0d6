/*
 * Stores the points and timestamp of a cloud, and saves, loads and prints them. The PLY text
 * itself is made and parsed in namespace Ply, while the code here handles files and turns failures
 * into raised errors. Loading replaces the stored points instead of adding to them.
 */
#include <vexmora/PointCloudImpl.h>

#include <analysis/stereo/Ply.h>
#include <core/Failure.h>
#include <image/OutputFile.h>

#include <fstream>
#include <iomanip>
#include <iostream>

namespace Vexmora {

static const Place here{"PointCloudImpl.cpp", "Vexmora::PointCloudImpl::"};

void PointCloudImpl::AddPoint(Stereo3DPoint point) { m_points.push_back(point); }
uint64_t PointCloudImpl::GetNumPoints() const { return m_points.size(); }
uint64_t PointCloudImpl::GetTimestamp() const { return m_timestamp; }
void PointCloudImpl::SetTimestamp(uint64_t timestamp) { m_timestamp = timestamp; }

Stereo3DPoint PointCloudImpl::GetPoint(unsigned int index) const
{
    if (index >= m_points.size())
        Raise(here.At("GetPoint"), VEXMORA_ERR_INVALID_INDEX, "Point index is out of range");
    return m_points[index];
}

void PointCloudImpl::SavePointCloudAsPly(const std::string& fileName) const
{
    const char* const operation = "SavePointCloudAsPly";
    // Checked before the file is opened, so a refused name creates none. The comparison is exact:
    // ".PLY" is refused.
    if (!fileName.ends_with(".ply"))
        Raise(here.At(operation), VEXMORA_ERR_STEREO_INVALID_FILENAME, "Filename must end with '.ply'.");
    OutputFile file(fileName.c_str());
    if (!file.IsOpen())
        Raise(here.At(operation), VEXMORA_ERR_IO, "Error opening file: " + fileName);

    constexpr size_t pointsPerWrite = 4096;
    std::string text = Ply::FormatHeader(m_points.size(), m_timestamp);
    bool isWritten = file.Write(text.data(), text.size());
    // 10000 points are written as 4096, 4096 and 1808. An empty cloud skips the loop, so
    // m_points[0] isn't touched and the file holds just the header.
    for (size_t first = 0; isWritten && first < m_points.size(); first += pointsPerWrite) {
        text.clear();
        Ply::AppendPoints({&m_points[first], std::min(pointsPerWrite, m_points.size() - first)}, text);
        isWritten = file.Write(text.data(), text.size());
    }
    // Close is reached only after all writes succeeded, and its failure counts as a failed write.
    if (!isWritten || !file.Close())
        Raise(here.At(operation), VEXMORA_ERR_IO, "Error writing file: " + fileName);
}

void PointCloudImpl::LoadPointCloudFromPly(const std::string& fileName)
{
    const char* const operation = "LoadPointCloudFromPly";
    std::ifstream file(fileName, std::ios::binary);
    if (!file)
        Raise(here.At(operation), VEXMORA_ERR_IO, "Error opening file: " + fileName);

    Ply::Reader reader(file);
    const Ply::Reader::Header header = reader.ReadHeader();
    m_timestamp = header.timestamp.value_or(m_timestamp);
    auto points = header.isTerminated && header.pointCount ? reader.ReadPoints(*header.pointCount) : std::nullopt;
    // Asked first, because a read error also ends the text early and would otherwise be reported
    // as a malformed file. Merely reaching the end doesn't set bad().
    if (file.bad())
        Raise(here.At(operation), VEXMORA_ERR_IO, "Error reading file: " + fileName);
    if (!header.isTerminated)
        Raise(here.At(operation), VEXMORA_ERR_STEREO_INVALID_PLY_FILE,
              "Error: PLY file header not properly terminated in file: " + fileName);
    if (!points)
        Raise(here.At(operation), VEXMORA_ERR_STEREO_INVALID_PLY_FILE,
              "Error: PLY points are missing or are not numbers in file: " + fileName);
    // Reached only when every point was read, so a failed load keeps the former points.
    m_points = std::move(*points);
}

void PointCloudImpl::PrintPoints(unsigned int count) const
{
    const size_t total = m_points.size();
    // With 10 points and a count of 3, skip is 3 and the loop prints points 0, 4 and 8. Rounding
    // can yield fewer than count, as 10 points and a count of 6 print 5. A count of 0, or one not
    // below the total, gives 0 and prints all points.
    const size_t skip = count != 0 && count < total ? total / count : 0;
    std::cout << "Total number of points: " + std::to_string(total) << std::endl;
    std::cout << "Printing " + std::to_string(count) + " points out of " + std::to_string(total) << std::endl;
    std::cout << "skipping every " + std::to_string(skip) + " points" << std::endl;
    std::cout << "x, y, z, r, g, b, u, v" << std::endl;
    for (size_t i = 0; i < total; i += skip + 1) {
        std::string line;
        Ply::AppendPoints({&m_points[i], 1}, line);
        std::cout << std::fixed << std::setprecision(6) << line << std::flush; // clients may rely on the notation afterwards
    }
}

} // namespace Vexmora

#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Reference.h"

namespace runtime {

/// Web addresses and the local path that each is saved to, in order; no address twice.
using UrlPaths = std::vector<std::pair<std::string, std::string>>;

/// The measured size of a list of addresses. `ErrorMessage` has a line for each address that gave none.
struct FileSizeArgs : engine::Reference {
    int SerialId = 0;
    std::int64_t CurrentLength = 0;
    std::string ErrorMessage;
    engine::Value UserData;
    void Clear() override { *this = {}; }
};
using OnFilesSizeCallback = std::function<void(const std::shared_ptr<FileSizeArgs>&)>;

/// How far a set of files is. `SerialId` is that of the single download whose event caused the report.
struct FileDownloadArgs : engine::Reference {
    int SerialId = 0;
    std::int64_t TotalLength = 0, CurrentLength = 0;
    std::string ErrorMessage;
    engine::Value UserData;
    void Clear() override { *this = {}; }
};
using OnFileDownloadEvent = std::function<void(const std::shared_ptr<FileDownloadArgs>&)>;

/// Measures the total size of a list of addresses: waiting, then worked on, then finished.
class FileSizeTask : public engine::Reference {
public:
    static std::shared_ptr<FileSizeTask> Create(const std::vector<std::string>& urls, int retryCount,
                                                bool isAutoRecycle, engine::Value userData,
                                                OnFilesSizeCallback filesSizeSuccess,
                                                OnFilesSizeCallback filesSizeFailed);

    int SerialId() const { return m_SerialId; }
    int RetryCount() const { return m_RetryCount; }
    std::map<std::string, int>& DownloadRetrys() { return m_DownloadRetrys; }
    std::deque<std::string>& DownloadUrls() { return m_DownloadUrls; }
    /// Leaves the manager by itself when it has finished.
    bool IsAutoRecycle() const { return m_IsAutoRecycle; }

    bool IsWaitRequest() const { return m_IsWaitRequestAllFilesSize; }
    bool IsRequesting() const { return m_IsStartRequest; }
    bool IsFinishRequest() const { return m_IsRequestAllFilesSize; }

    void AddFileSize(std::int64_t fileSize) { m_AllFileSize += fileSize; }
    void AddError(const std::string& message) { m_Errors += (m_Errors.empty() ? "" : "\n") + message; }
    void StartRequestAllFilesSize();
    void StopRequestAllFilesSize() { m_IsWaitRequestAllFilesSize = false; }
    /// Ends the work and reports it once: as a failure if any address gave no size.
    void Finish();

    void Clear() override { *this = {}; }

private:
    static int s_SerialId;

    int m_SerialId = 0;
    int m_RetryCount = 0;
    std::map<std::string, int> m_DownloadRetrys;
    std::deque<std::string> m_DownloadUrls;
    std::int64_t m_AllFileSize = 0;
    OnFilesSizeCallback m_FilesSizeSuccess, m_FilesSizeFailed;
    bool m_IsWaitRequestAllFilesSize = true;
    bool m_IsStartRequest = false;
    bool m_IsRequestAllFilesSize = false;
    bool m_IsAutoRecycle = false;
    std::string m_Errors;
    engine::Value m_UserData;
};

/// Downloads one set of files.
class FileDownloadTask : public engine::Reference {
public:
    static std::shared_ptr<FileDownloadTask> Create(UrlPaths urls, OnFileDownloadEvent onSuccess,
                                                    OnFileDownloadEvent onUpdate, OnFileDownloadEvent onFailed);

    int SerialId() const { return m_SerialId; }
    const UrlPaths& DownloadUrls() const { return m_DownloadUrls; }
    /// The local path of an address of the set; empty for any other.
    std::string GetFolderPathByKey(const std::string& url) const;

    void Start(std::int64_t totalLength) { m_TotalLength = totalLength; }
    void AddDownload(int serialId, const std::string& url);
    bool Owns(int serialId) const { return m_DicDownloadSerialIds.contains(serialId); }
    const std::vector<int>& Running() const { return m_ListDownloadSerialIds; }

    void Update(int serialId, std::int64_t length);
    /// True when it was the last one, and the set's success has been reported.
    bool Succeed(int serialId, std::int64_t length);
    void Fail(int serialId, const std::string& errorMessage);

    void Clear() override { *this = {}; }

private:
    void Report(const OnFileDownloadEvent& callback, int serialId, std::int64_t length, const std::string& error) const;

    static int s_SerialId;

    int m_SerialId = 0;
    UrlPaths m_DownloadUrls;
    std::map<int, std::string> m_DicDownloadSerialIds;
    std::vector<int> m_ListDownloadSerialIds;
    std::map<int, std::int64_t> m_DicDownloadUpdateSerialIds;
    OnFileDownloadEvent m_OnDownloadSuccess, m_OnDownloadUpdate, m_OnDownloadFailed;
    std::int64_t m_TotalLength = 0;
    std::int64_t m_CurrentLength = 0;
    std::int64_t m_UpdateTotalLength = 0;
};

}  // namespace runtime

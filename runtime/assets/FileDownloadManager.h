#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/net/DownloadComponent.h"
#include "engine/net/HttpClient.h"
#include "runtime/assets/FileDownloadTask.h"

namespace runtime {

/// The worker behind `FileDownloadComponent`, on the same object. It measures one address a frame at most, and watches
/// the downloads of all sets.
class FileDownloadManager : public engine::Component {
public:
    /// All callbacks come in later frames. A finished request that does not recycle itself stays until
    /// `RemoveAllFileSizeTask`.
    int GetAllFileSize(const std::vector<std::string>& urls, int retryCount, bool isAutoRecycle, engine::Value userData,
                       OnFilesSizeCallback filesSizeSuccess, OnFilesSizeCallback filesSizeFailed);
    /// Ends a size request without a report.
    void RemoveAllFileSizeTask(int serialId);

    /// Throws, and starts nothing, when an address stands there twice, has no path, or ends in a name that can't be
    /// used for a file.
    int AddFileDownload(UrlPaths urlsDic, OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate = {},
                        OnFileDownloadEvent onFailed = {});
    int AddFileDownload(const std::vector<std::string>& urls, const std::string& folderPath,
                        OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate = {},
                        OnFileDownloadEvent onFailed = {});
    int AddFileDownload(const std::vector<std::string>& urls, const std::vector<std::string>& folderPaths,
                        OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate = {},
                        OnFileDownloadEvent onFailed = {});

    /// Where the file of an address goes: the folder and what stands after the address's last slash.
    static std::string PathIn(const std::string& folderPath, const std::string& url);

    void InitDownload();
    void ShutdownDownload();

    void Created() override { InitDownload(); }
    void Step() override;
    void Destroyed() override;

private:
    void RequestSize(const std::string& url);
    void OnSize(const std::string& url, const engine::HttpAnswer& answer);
    void StartDownloads(const std::shared_ptr<FileDownloadTask>& task, std::int64_t totalLength);
    std::shared_ptr<FileDownloadTask> OwnerOf(int downloadSerialId) const;
    void Remove(const std::shared_ptr<FileDownloadTask>& task);

    void OnDownloadUpdate(const engine::Value& sender, const std::shared_ptr<engine::DownloadProgress>& event);
    void OnDownloadSuccess(const engine::Value& sender, const std::shared_ptr<engine::DownloadSucceeded>& event);
    void OnDownloadFailure(const engine::Value& sender, const std::shared_ptr<engine::DownloadFailed>& event);

    std::map<int, std::shared_ptr<FileSizeTask>> m_DicTasks;
    std::shared_ptr<FileSizeTask> m_CurRequestSizeTask;
    std::shared_ptr<engine::HttpCall> m_RequestSingleFileing;  // none when no address is being asked
    std::map<int, std::shared_ptr<FileDownloadTask>> m_DicFileDownloadTasks;
};

}  // namespace runtime

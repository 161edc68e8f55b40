#pragma once

#include <string>
#include <vector>

#include "runtime/assets/FileDownloadManager.h"

namespace runtime {

/// Downloads sets of files, each as one task with one progress, one success or one failure; and measures the size of
/// files before anybody fetches them. Its worker, a `FileDownloadManager`, must be on the same object before it.
///
/// Ids of size requests and of download tasks count from 1, each for itself. The callbacks may be empty.
class FileDownloadComponent : public engine::FrameworkComponent {
public:
    using Urls = std::vector<std::string>;

    /// How often the size of an address is asked again when that fails.
    int m_RetryCount = 2;

    /// One report: through `filesSizeFailed` when any address gave no size, with the total of the others.
    int GetAllFileSize(const std::string& url, OnFilesSizeCallback filesSizeSuccess,
                       OnFilesSizeCallback filesSizeFailed);
    int GetAllFileSize(const std::string& url, int retryCount, bool isAutoRecycle, OnFilesSizeCallback filesSizeSuccess,
                       OnFilesSizeCallback filesSizeFailed);
    int GetAllFileSize(const Urls& urls, OnFilesSizeCallback filesSizeSuccess, OnFilesSizeCallback filesSizeFailed);
    int GetAllFileSize(const Urls& urls, int retryCount, bool isAutoRecycle, OnFilesSizeCallback filesSizeSuccess,
                       OnFilesSizeCallback filesSizeFailed);

    /// Addresses with their local paths; or all into one folder, under the names that the addresses end with.
    /// A set that can't be right (an address twice, or without a path) throws, and nothing starts.
    int AddFileDownload(UrlPaths urlsDic, OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate,
                        OnFileDownloadEvent onFailed);
    int AddFileDownload(const Urls& urls, const std::string& folderPath, OnFileDownloadEvent onSuccess,
                        OnFileDownloadEvent onUpdate, OnFileDownloadEvent onFailed);
    int AddFileDownload(const Urls& urls, const std::vector<std::string>& folderPaths, OnFileDownloadEvent onSuccess,
                        OnFileDownloadEvent onUpdate, OnFileDownloadEvent onFailed);
    /// Fetches them all, like `AddFileDownload`.
    int AddFileDownloadWithoutLocalFile(const Urls& urls, const std::vector<std::string>& folderPaths,
                                        OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate,
                                        OnFileDownloadEvent onFailed);
    /// Fetches only what is not in the folder yet. 0, and no report, when everything is there.
    int AddFileDownloadWithoutLocalFile(const Urls& urls, const std::string& folderPath, OnFileDownloadEvent onSuccess,
                                        OnFileDownloadEvent onUpdate, OnFileDownloadEvent onFailed);
    Urls CheckLocalFileDownload(const Urls& urls, const std::string& folderPath) const;

    void Created() override;

private:
    FileDownloadManager& Manager() const;

    engine::Ref<FileDownloadManager> m_FileDownloadManager;
};

}  // namespace runtime

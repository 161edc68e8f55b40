#include "runtime/assets/FileDownloadComponent.h"

#include "boot/log/Logger.h"
#include "engine/files/Files.h"
#include "engine/scene/Object.h"

namespace runtime {

void FileDownloadComponent::Created() {
    m_FileDownloadManager = Owner().Get<FileDownloadManager>();
    if (m_FileDownloadManager) return;
    boot::Logger::Error("In FileDownloadComponent, the FileDownloadManager must be on the gameObject");
}

FileDownloadManager& FileDownloadComponent::Manager() const {
    if (!m_FileDownloadManager) throw engine::InvalidOperation("There is nobody to download files");
    return *m_FileDownloadManager;
}

int FileDownloadComponent::GetAllFileSize(const std::string& url, OnFilesSizeCallback filesSizeSuccess,
                                          OnFilesSizeCallback filesSizeFailed) {
    return GetAllFileSize(Urls{url}, m_RetryCount, true, std::move(filesSizeSuccess), std::move(filesSizeFailed));
}
int FileDownloadComponent::GetAllFileSize(const std::string& url, int retryCount, bool isAutoRecycle,
                                          OnFilesSizeCallback filesSizeSuccess, OnFilesSizeCallback filesSizeFailed) {
    return GetAllFileSize(Urls{url}, retryCount, isAutoRecycle, std::move(filesSizeSuccess),
                          std::move(filesSizeFailed));
}
int FileDownloadComponent::GetAllFileSize(const Urls& urls, OnFilesSizeCallback filesSizeSuccess,
                                          OnFilesSizeCallback filesSizeFailed) {
    return GetAllFileSize(urls, m_RetryCount, true, std::move(filesSizeSuccess), std::move(filesSizeFailed));
}
int FileDownloadComponent::GetAllFileSize(const Urls& urls, int retryCount, bool isAutoRecycle,
                                          OnFilesSizeCallback filesSizeSuccess, OnFilesSizeCallback filesSizeFailed) {
    return Manager().GetAllFileSize(urls, retryCount, isAutoRecycle, {}, std::move(filesSizeSuccess),
                                    std::move(filesSizeFailed));
}

int FileDownloadComponent::AddFileDownload(UrlPaths urlsDic, OnFileDownloadEvent onSuccess,
                                           OnFileDownloadEvent onUpdate, OnFileDownloadEvent onFailed) {
    return Manager().AddFileDownload(std::move(urlsDic), std::move(onSuccess), std::move(onUpdate),
                                     std::move(onFailed));
}
int FileDownloadComponent::AddFileDownload(const Urls& urls, const std::string& folderPath,
                                           OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate,
                                           OnFileDownloadEvent onFailed) {
    return Manager().AddFileDownload(urls, folderPath, std::move(onSuccess), std::move(onUpdate), std::move(onFailed));
}
int FileDownloadComponent::AddFileDownload(const Urls& urls, const std::vector<std::string>& folderPaths,
                                           OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate,
                                           OnFileDownloadEvent onFailed) {
    return Manager().AddFileDownload(urls, folderPaths, std::move(onSuccess), std::move(onUpdate), std::move(onFailed));
}

int FileDownloadComponent::AddFileDownloadWithoutLocalFile(const Urls& urls,
                                                           const std::vector<std::string>& folderPaths,
                                                           OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate,
                                                           OnFileDownloadEvent onFailed) {
    return AddFileDownload(urls, folderPaths, std::move(onSuccess), std::move(onUpdate), std::move(onFailed));
}
int FileDownloadComponent::AddFileDownloadWithoutLocalFile(const Urls& urls, const std::string& folderPath,
                                                           OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate,
                                                           OnFileDownloadEvent onFailed) {
    const Urls missing = CheckLocalFileDownload(urls, folderPath);
    if (missing.empty()) return 0;
    return AddFileDownload(missing, folderPath, std::move(onSuccess), std::move(onUpdate), std::move(onFailed));
}

FileDownloadComponent::Urls FileDownloadComponent::CheckLocalFileDownload(const Urls& urls,
                                                                          const std::string& folderPath) const {
    Urls missing;
    for (const std::string& url : urls) {
        if (!engine::Files::Exists(FileDownloadManager::PathIn(folderPath, url))) missing.push_back(url);
    }
    return missing;
}

}  // namespace runtime

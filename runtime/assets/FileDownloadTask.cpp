#include "runtime/assets/FileDownloadTask.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace runtime {

using engine::ReferencePool;

int FileSizeTask::s_SerialId = 0;
int FileDownloadTask::s_SerialId = 0;

std::shared_ptr<FileSizeTask> FileSizeTask::Create(const std::vector<std::string>& urls, int retryCount,
                                                   bool isAutoRecycle, engine::Value userData,
                                                   OnFilesSizeCallback filesSizeSuccess,
                                                   OnFilesSizeCallback filesSizeFailed) {
    auto task = ReferencePool::Acquire<FileSizeTask>();
    task->m_SerialId = ++s_SerialId;
    task->m_DownloadUrls.assign(urls.begin(), urls.end());
    task->m_RetryCount = retryCount;
    task->m_IsAutoRecycle = isAutoRecycle;
    task->m_UserData = std::move(userData);
    task->m_FilesSizeSuccess = std::move(filesSizeSuccess);
    task->m_FilesSizeFailed = std::move(filesSizeFailed);
    return task;
}

void FileSizeTask::StartRequestAllFilesSize() {
    m_IsWaitRequestAllFilesSize = false;
    m_IsStartRequest = true;
}

void FileSizeTask::Finish() {
    m_IsStartRequest = false;
    m_IsRequestAllFilesSize = true;
    auto args = ReferencePool::Acquire<FileSizeArgs>();
    args->SerialId = m_SerialId;
    args->CurrentLength = m_AllFileSize;
    args->ErrorMessage = m_Errors;
    args->UserData = m_UserData;
    const OnFilesSizeCallback callback = m_Errors.empty() ? m_FilesSizeSuccess : m_FilesSizeFailed;
    if (callback) callback(args);
    ReferencePool::Release(args);
}

std::shared_ptr<FileDownloadTask> FileDownloadTask::Create(UrlPaths urls, OnFileDownloadEvent onSuccess,
                                                           OnFileDownloadEvent onUpdate, OnFileDownloadEvent onFailed) {
    auto task = ReferencePool::Acquire<FileDownloadTask>();
    task->m_SerialId = ++s_SerialId;
    task->m_DownloadUrls = std::move(urls);
    task->m_OnDownloadSuccess = std::move(onSuccess);
    task->m_OnDownloadUpdate = std::move(onUpdate);
    task->m_OnDownloadFailed = std::move(onFailed);
    return task;
}

std::string FileDownloadTask::GetFolderPathByKey(const std::string& url) const {
    const auto found = std::ranges::find(m_DownloadUrls, url, &UrlPaths::value_type::first);
    return found == m_DownloadUrls.end() ? "" : found->second;
}

void FileDownloadTask::AddDownload(int serialId, const std::string& url) {
    m_DicDownloadSerialIds[serialId] = url;
    m_ListDownloadSerialIds.push_back(serialId);
}

void FileDownloadTask::Update(int serialId, std::int64_t length) {
    m_DicDownloadUpdateSerialIds[serialId] = length;
    m_UpdateTotalLength = 0;
    for (const auto& [id, bytes] : m_DicDownloadUpdateSerialIds) m_UpdateTotalLength += bytes;
    Report(m_OnDownloadUpdate, serialId, m_UpdateTotalLength, "");
}

bool FileDownloadTask::Succeed(int serialId, std::int64_t length) {
    m_CurrentLength += length;
    engine::Log::Write(engine::LogLevel::Info, "TaskCurLen" + std::to_string(m_CurrentLength));
    std::erase(m_ListDownloadSerialIds, serialId);
    if (!m_ListDownloadSerialIds.empty()) return false;
    m_DicDownloadUpdateSerialIds.clear();
    Report(m_OnDownloadSuccess, serialId, m_CurrentLength, "");
    return true;
}

void FileDownloadTask::Fail(int serialId, const std::string& errorMessage) {
    m_ListDownloadSerialIds.clear();
    Report(m_OnDownloadFailed, serialId, m_CurrentLength, errorMessage);
}

void FileDownloadTask::Report(const OnFileDownloadEvent& callback, int serialId, std::int64_t length,
                              const std::string& error) const {
    if (!callback) return;
    auto args = ReferencePool::Acquire<FileDownloadArgs>();
    args->SerialId = serialId;
    args->TotalLength = m_TotalLength;
    args->CurrentLength = length;
    args->ErrorMessage = error;
    callback(args);
    ReferencePool::Release(args);
}

}  // namespace runtime

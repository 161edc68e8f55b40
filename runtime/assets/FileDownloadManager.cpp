#include "runtime/assets/FileDownloadManager.h"

#include <cstdlib>
#include <set>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/event/EventComponent.h"
#include "engine/files/Files.h"

namespace runtime {

using engine::Files;
using engine::On;
using engine::ReferencePool;

int FileDownloadManager::GetAllFileSize(const std::vector<std::string>& urls, int retryCount, bool isAutoRecycle,
                                        engine::Value userData, OnFilesSizeCallback filesSizeSuccess,
                                        OnFilesSizeCallback filesSizeFailed) {
    const auto task = FileSizeTask::Create(urls, retryCount, isAutoRecycle, std::move(userData),
                                           std::move(filesSizeSuccess), std::move(filesSizeFailed));
    m_DicTasks[task->SerialId()] = task;
    SetIdle(false);
    return task->SerialId();
}

void FileDownloadManager::RemoveAllFileSizeTask(int serialId) {
    const auto found = m_DicTasks.find(serialId);
    if (found == m_DicTasks.end()) return;
    const std::shared_ptr<FileSizeTask> task = found->second;
    m_DicTasks.erase(found);
    task->StopRequestAllFilesSize();
    if (task == m_CurRequestSizeTask) {
        m_CurRequestSizeTask.reset();
        if (const auto call = std::exchange(m_RequestSingleFileing, nullptr)) call->Release();
    }
    ReferencePool::Release(task);
}

void FileDownloadManager::Step() {
    if (!m_CurRequestSizeTask) {
        for (const auto& [id, task] : m_DicTasks) {
            if (!task->IsWaitRequest()) continue;
            task->StartRequestAllFilesSize();
            m_CurRequestSizeTask = task;
            return;
        }
        return SetIdle(true);
    }
    const std::shared_ptr<FileSizeTask> task = m_CurRequestSizeTask;
    if (task->IsFinishRequest()) {
        m_CurRequestSizeTask.reset();
        if (task->IsAutoRecycle()) ReferencePool::Release(task);
    } else if (m_RequestSingleFileing) {
        return;
    } else if (!task->DownloadUrls().empty()) {
        const std::string url = task->DownloadUrls().front();
        task->DownloadUrls().pop_front();
        RequestSize(url);
    } else {
        if (task->IsAutoRecycle()) m_DicTasks.erase(task->SerialId());
        task->Finish();
    }
}

void FileDownloadManager::RequestSize(const std::string& url) {
    const engine::Ref<FileDownloadManager> self = this;
    m_RequestSingleFileing = engine::Get<engine::HttpClient>().Send(engine::HttpRequest::Head(url),
                                                                    [self, url](const engine::HttpAnswer& answer) {
                                                                        if (self) self->OnSize(url, answer);
                                                                    });
}

void FileDownloadManager::OnSize(const std::string& url, const engine::HttpAnswer& answer) {
    m_RequestSingleFileing.reset();
    if (answer.Ok()) {
        m_CurRequestSizeTask->AddFileSize(std::max(std::atoll(answer.Header("Content-Length").c_str()), 0ll));
        return;
    }
    int& retries = m_CurRequestSizeTask->DownloadRetrys()[url];
    if (retries < m_CurRequestSizeTask->RetryCount()) {
        ++retries;
        RequestSize(url);
        return;
    }
    const std::string message = "Url:" + url + " Error retrieving size: " + answer.error;
    engine::Log::Write(engine::LogLevel::Info, message);
    m_CurRequestSizeTask->AddError(message);
}

std::string FileDownloadManager::PathIn(const std::string& folderPath, const std::string& url) {
    const std::string name = Files::NameOf(url);
    if (!engine::IsSafeFileName(name)) {
        throw engine::Error("A remote file has a name that can't be used: '" + url + "'");
    }
    return Files::Join(folderPath, name);
}

int FileDownloadManager::AddFileDownload(UrlPaths urlsDic, OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate,
                                         OnFileDownloadEvent onFailed) {
    std::vector<std::string> urls;
    std::set<std::string> known;
    for (const auto& [url, path] : urlsDic) {
        if (!known.insert(url).second) throw engine::Error("An address is in the set twice: '" + url + "'");
        urls.push_back(url);
    }
    const auto task =
        FileDownloadTask::Create(std::move(urlsDic), std::move(onSuccess), std::move(onUpdate), std::move(onFailed));
    // Sizes are for the progress display only, so the files are fetched even if some are unknown.
    const OnFilesSizeCallback start = [this, task](const std::shared_ptr<FileSizeArgs>& args) {
        StartDownloads(task, args->CurrentLength);
    };
    GetAllFileSize(urls, 2, true, task, start, start);
    return task->SerialId();
}

int FileDownloadManager::AddFileDownload(const std::vector<std::string>& urls, const std::string& folderPath,
                                         OnFileDownloadEvent onSuccess, OnFileDownloadEvent onUpdate,
                                         OnFileDownloadEvent onFailed) {
    UrlPaths paths;
    for (const std::string& url : urls) paths.emplace_back(url, PathIn(folderPath, url));
    return AddFileDownload(std::move(paths), std::move(onSuccess), std::move(onUpdate), std::move(onFailed));
}

int FileDownloadManager::AddFileDownload(const std::vector<std::string>& urls,
                                         const std::vector<std::string>& folderPaths, OnFileDownloadEvent onSuccess,
                                         OnFileDownloadEvent onUpdate, OnFileDownloadEvent onFailed) {
    if (folderPaths.size() < urls.size()) throw engine::Error("An address of the set has no path");
    UrlPaths paths;
    for (std::size_t i = 0; i < urls.size(); ++i) paths.emplace_back(urls[i], folderPaths[i]);
    return AddFileDownload(std::move(paths), std::move(onSuccess), std::move(onUpdate), std::move(onFailed));
}

void FileDownloadManager::StartDownloads(const std::shared_ptr<FileDownloadTask>& task, std::int64_t totalLength) {
    task->Start(totalLength);
    for (const auto& [url, path] : task->DownloadUrls()) {
        task->AddDownload(engine::Get<engine::DownloadComponent>().AddDownload(path, url), url);
    }
    m_DicFileDownloadTasks[task->SerialId()] = task;
    if (task->Running().empty() && task->Succeed(0, 0)) Remove(task);  // nothing to fetch is a success
}

void FileDownloadManager::InitDownload() {
    auto& events = engine::Get<engine::EventComponent>();
    events.Subscribe<engine::DownloadSucceeded>(On<&FileDownloadManager::OnDownloadSuccess>(this));
    events.Subscribe<engine::DownloadProgress>(On<&FileDownloadManager::OnDownloadUpdate>(this));
    events.Subscribe<engine::DownloadFailed>(On<&FileDownloadManager::OnDownloadFailure>(this));
}

void FileDownloadManager::ShutdownDownload() {
    auto& events = engine::Get<engine::EventComponent>();
    events.Unsubscribe<engine::DownloadSucceeded>(On<&FileDownloadManager::OnDownloadSuccess>(this));
    events.Unsubscribe<engine::DownloadProgress>(On<&FileDownloadManager::OnDownloadUpdate>(this));
    events.Unsubscribe<engine::DownloadFailed>(On<&FileDownloadManager::OnDownloadFailure>(this));
}

void FileDownloadManager::Destroyed() {
    if (m_RequestSingleFileing) m_RequestSingleFileing->Release();
}

std::shared_ptr<FileDownloadTask> FileDownloadManager::OwnerOf(int downloadSerialId) const {
    for (const auto& [id, task] : m_DicFileDownloadTasks) {
        if (task->Owns(downloadSerialId)) return task;
    }
    return nullptr;
}

void FileDownloadManager::Remove(const std::shared_ptr<FileDownloadTask>& task) {
    m_DicFileDownloadTasks.erase(task->SerialId());
    ReferencePool::Release(task);
}

void FileDownloadManager::OnDownloadUpdate(const engine::Value&,
                                           const std::shared_ptr<engine::DownloadProgress>& event) {
    if (const auto task = OwnerOf(event->serialId)) task->Update(event->serialId, event->length);
}

void FileDownloadManager::OnDownloadSuccess(const engine::Value&,
                                            const std::shared_ptr<engine::DownloadSucceeded>& event) {
    const auto task = OwnerOf(event->serialId);
    if (task && task->Succeed(event->serialId, event->length)) Remove(task);
}

void FileDownloadManager::OnDownloadFailure(const engine::Value&,
                                            const std::shared_ptr<engine::DownloadFailed>& event) {
    const auto task = OwnerOf(event->serialId);
    if (!task) return;
    for (const int other : task->Running()) {
        if (other != event->serialId) engine::Get<engine::DownloadComponent>().RemoveDownload(other);
    }
    task->Fail(event->serialId, event->message);
    Remove(task);
}

}  // namespace runtime

// Runs after webview.js in a description that is embedded in a screen. That screen scrolls; the page is as high as it
// needs to be and stays still.
document.documentElement.style.overflow = 'hidden';
